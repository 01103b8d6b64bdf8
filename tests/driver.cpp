// The leak check can only excuse the graphics driver by name while that is loaded: it's never unloaded here.
#include <dlfcn.h>
#include <link.h>

#include <cstring>

extern "C" int dlclose(void* handle) {
    link_map* library = nullptr;
    if (!dlinfo(handle, RTLD_DI_LINKMAP, &library) && std::strstr(library->l_name, "_dri.so")) return 0;
    static const auto close = reinterpret_cast<int (*)(void*)>(dlsym(RTLD_NEXT, "dlclose"));
    return close(handle);
}
