/*
 * Reads settings from a JSON object, checks their type and range, and finds misspelt keys. Every
 * reader goes through find(), which notes the key as known whether it is there or not. close()
 * then compares the object's keys with the known ones, so it belongs after the last reading. A
 * missing key gives a default, while a wrong value throws a Fault that shows it.
 */
#include "workshop/sound/dials.h"

#include "workshop/fault.h"

#include <algorithm>

namespace workshop::sound {

namespace {

// These live as long as the program, so list() and object() can return a reference even where the
// key is missing.
const Json emptyList = Json::array();
const Json emptyObject = Json::object();

[[noreturn]] void complain(const std::string& key, const std::string& message, const Json& value) {
    throw Fault(key + ": " + message + ", not " + value.dump());
}

}  // namespace

std::string joined(const std::vector<std::string>& words) {
    std::string out;
    for (const std::string& word : words) out += (out.empty() ? "" : ", ") + word;
    return out;
}

// Keeps a reference, so the object must outlive the Dials; a temporary won't do.
Dials::Dials(const Json& object) : object_(object) {
    if (!object.is_object()) throw Fault("must be an object in braces, not " + object.dump());
}

// The pointer leads into the object itself. A key whose value is null counts as present and then
// fails the type checks of the readers.
const Json* Dials::find(const std::string& key) {
    known_.insert(key);
    const auto found = object_.find(key);
    return found == object_.end() ? nullptr : &*found;
}

bool Dials::has(const std::string& key) {
    return find(key) != nullptr;
}

double Dials::number(const std::string& key, double fallback, double low, double high) {
    const Json* value = find(key);
    // The fallback isn't held against the limits. A caller can thus use 0 for "missing" with a
    // lowest value of 0.01.
    if (!value) return fallback;
    if (!value->is_number() || value->get<double>() < low || value->get<double>() > high) {
        complain(key, "must be a number from " + Json(low).dump() + " to " + Json(high).dump(), *value);
    }
    return value->get<double>();
}

bool Dials::flag(const std::string& key) {
    const Json* value = find(key);
    if (value && !value->is_boolean()) complain(key, "must be true or false", *value);
    return value && value->get<bool>();
}

std::string Dials::text(const std::string& key, const std::string& fallback) {
    const Json* value = find(key);
    if (value && !value->is_string()) complain(key, "must be a text", *value);
    return value ? value->get<std::string>() : fallback;
}

std::string Dials::word(const std::string& key, const std::vector<std::string>& choices) {
    const Json* value = find(key);
    // `choices` must not be empty.
    if (!value) return choices.front();
    if (!value->is_string() || std::ranges::find(choices, value->get<std::string>()) == choices.end()) {
        complain(key, "must be one of " + joined(choices), *value);
    }
    return value->get<std::string>();
}

const Json& Dials::list(const std::string& key) {
    const Json* value = find(key);
    if (value && !value->is_array()) complain(key, "must be a list in brackets", *value);
    return value ? *value : emptyList;
}

const Json& Dials::object(const std::string& key) {
    const Json* value = find(key);
    if (value && !value->is_object()) complain(key, "must be an object in braces", *value);
    return value ? *value : emptyObject;
}

void Dials::close() const {
    // Looks at the top level alone; a nested object needs Dials of its own.
    for (const auto& [key, value] : object_.items()) {
        if (!known_.contains(key)) {
            throw Fault(key + ": unknown key; known here are " + joined({known_.begin(), known_.end()}));
        }
    }
}

}  // namespace workshop::sound
