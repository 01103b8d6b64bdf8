#pragma once

#include <memory>
#include <string>

namespace stage {

/// A part of the program that's loaded from the application's folder while it runs.
class Module {
public:
    /// `name` is a bare name: letters, digits and "_". Null, after a log line, when there's no such module.
    static std::unique_ptr<Module> open(const std::string& name);
    static bool exists(const std::string& name);
    /// False, after a log line, for a file that ends too early: using it would end the program.
    static bool isWhole(const std::string& name);
    ~Module();

    /// A function that the module offers under its plain name, or null.
    void* function(const char* name) const;

private:
    explicit Module(void* handle) : handle_(handle) {}
    void* handle_;
};

/// The folder in which the program lies, with "/" at the end.
const std::string& applicationFolder();
/// A path that counts from there; a full one stays as it is.
std::string inApplicationFolder(const std::string& path);

}  // namespace stage
