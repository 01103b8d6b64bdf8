#include "stage/memory.h"

#if __has_include(<malloc.h>)
#include <malloc.h>
#endif

void stage::returnMemory() {
#if __has_include(<malloc.h>)
    malloc_trim(0);
#endif
}
