#pragma once

#include <stdexcept>
#include <string>

namespace workshop {

/// Something in the sources that an author has to change. Whoever knows the file and the key puts them in front.
class Fault : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Runs `work` and puts `place` in front of the message of a fault in it.
template <class Work>
auto at(const std::string& place, Work work) {
    try {
        return work();
    } catch (const Fault& fault) {
        throw Fault(place + ": " + fault.what());
    } catch (const std::exception& broken) {  // a value of the wrong type, mostly
        throw Fault(place + ": " + broken.what());
    }
}

}  // namespace workshop
