/*
 * Reads typed settings out of one JSON object and reports a wrong one with its key, the rule and
 * the value found. The getters go through find(), which notes a key before it looks it up; close()
 * compares the object's keys with these notes. So close() has to come after the last getter, or a
 * key that is still to be read counts as unknown.
 */
#include "workshop/dials.h"

#include "workshop/fault.h"

#include <algorithm>
#include <cmath>

namespace workshop {

namespace {

// list() and object() return references, so a missing key needs something that outlives the call.
const Json emptyList = Json::array();
const Json emptyObject = Json::object();

// A fallback of 1.0 is thus noted as 1, not as 1.0.
Json plain(double value) {  // whole numbers without a fraction
    return value == std::floor(value) ? Json(static_cast<long>(value)) : Json(value);
}

[[noreturn]] void complain(const std::string& key, const std::string& message, const Json& value) {
    throw Fault(key + ": " + message + ", not " + value.dump());
}

}  // namespace

std::string joined(const std::vector<std::string>& words) {
    std::string out;
    for (const std::string& word : words) out += (out.empty() ? "" : ", ") + word;
    return out;
}

// Only a reference is kept, so the object must outlive its Dials; don't pass a temporary.
Dials::Dials(const Json& object) : object_(object) {
    if (!object.is_object()) throw Fault("must be an object in braces, not " + object.dump());
}

const Json* Dials::find(const std::string& key, const std::string& fallback, const char* about) {
    // The first request for a key settles its fallback and description. If has() comes before
    // number(), the note keeps has()'s empty ones.
    if (std::ranges::find(asked_, key, &Asked::name) == asked_.end()) asked_.push_back({key, fallback, about, {}});
    const auto found = object_.find(key);
    return found == object_.end() ? nullptr : &*found;
}

bool Dials::has(const std::string& key) {
    return find(key) != nullptr;
}

double Dials::number(const std::string& key, double fallback, const char* about) {
    const Json* value = find(key, plain(fallback).dump(), about);
    if (value && !value->is_number()) complain(key, "must be a number", *value);
    return value ? value->get<double>() : fallback;
}

double Dials::number(const std::string& key, double fallback, double low, double high) {
    // The range holds for given values only; a fallback outside of it is returned as it is.
    const Json* value = find(key, plain(fallback).dump());
    if (!value) return fallback;
    if (!value->is_number() || value->get<double>() < low || value->get<double>() > high)
        complain(key, "must be a number from " + plain(low).dump() + " to " + plain(high).dump(), *value);
    return value->get<double>();
}

bool Dials::flag(const std::string& key, bool fallback, const char* about) {
    const Json* value = find(key, fallback ? "true" : "false", about);
    if (value && !value->is_boolean()) complain(key, "must be true or false", *value);
    return value ? value->get<bool>() : fallback;
}

std::string Dials::text(const std::string& key, const std::string& fallback, const char* about) {
    const Json* value = find(key, "\"" + fallback + "\"", about);
    if (value && !value->is_string()) complain(key, "must be a text", *value);
    return value ? value->get<std::string>() : fallback;
}

std::string Dials::word(const std::string& key, const std::vector<std::string>& choices, const char* about) {
    // The choices mustn't be empty, as the first one is the fallback.
    const std::string word = text(key, choices.front(), about);
    // text() has just made the note, so this search finds it. The choices are kept before the
    // check, so they are noted even if the word is refused.
    std::ranges::find(asked_, key, &Asked::name)->choices = choices;
    if (std::ranges::find(choices, word) == choices.end()) complain(key, "must be one of " + joined(choices), word);
    return word;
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
    for (const auto& [key, value] : object_.items()) {
        if (std::ranges::find(asked_, key, &Asked::name) != asked_.end()) continue;
        std::vector<std::string> known;
        for (const Asked& asked : asked_) known.push_back(asked.name);
        throw Fault(key + ": unknown key; known here are " + joined(known));
    }
}

}  // namespace workshop
