/*
 * Looks up typed values in a JSON object and answers a bad or missing one with a log line and a
 * default instead of an exception. Records only point into the JSON, which must outlive them and
 * those that object() and list() make from them. A null json_ marks a record that isn't there,
 * which gives its defaults silently.
 */
#pragma once

#include "stage/log.h"

#include <nlohmann/json.hpp>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

/// An object in a JSON file. What is missing or has another type is reported with the object's name and gives the
/// default.
class SceneRecord {
public:
    SceneRecord(const nlohmann::json& json, std::string name) : json_(&json), name_(std::move(name)) {
        if (!json.is_object()) complain("isn't an object"), json_ = nullptr;
    }

    const std::string& name() const { return name_; }
    void complain(const std::string& text) const { stage::report("sound", name_ + ": " + text); }

    // A null value counts as absent, so getIfAny() passes over it in silence, while get()
    // complains of a wrong type.
    bool has(const char* key) const { return json_ && json_->contains(key) && !json_->at(key).is_null(); }

    template <class T>
    T get(const char* key, T fallback = {}) const {
        if (!json_) return fallback;
        const auto value = json_->find(key);
        if (value != json_->end() && fits<T>(*value)) return value->template get<T>();
        complain(stage::text(value == json_->end() ? "no \"" : "wrong type of \"", key, "\""));
        return fallback;
    }

    /// The same for what may be absent.
    template <class T>
    T getIfAny(const char* key, T fallback) const {
        return has(key) ? get(key, fallback) : fallback;
    }

    SceneRecord object(const char* key) const {
        if (has(key)) return {json_->at(key), name_ + ", " + key};
        if (json_) complain(stage::text("no \"", key, "\""));
        return SceneRecord(name_);
    }

    /// Its elements are called by their own names.
    std::vector<SceneRecord> list(const char* key) const {
        std::vector<SceneRecord> records;
        if (!json_) return records;
        if (!has(key) || !json_->at(key).is_array()) {
            complain(stage::text("no list \"", key, "\""));
            return records;
        }
        for (const auto& element : json_->at(key)) {
            // For an element that isn't an object, end() stands for "no name", so the test below
            // works for both.
            const auto name = element.is_object() ? element.find("name") : element.end();
            const bool named =
                name != element.end() && name->is_string() && !name->get_ref<const std::string&>().empty();
            // In the record "forest", an element named "rain" is called forest "rain", and a
            // nameless second element of "sounds" is called "forest, sounds 1".
            records.emplace_back(element, name_ + (named ? " \"" + name->get<std::string>() + "\""
                                                         : stage::text(", ", key, " ", records.size())));
        }
        // Done only after the loop: until then records.size() is the element's index in the file,
        // which the names use.
        std::erase_if(records, [](const SceneRecord& record) { return !record.json_; });
        return records;
    }

private:
    /// One that isn't there; its defaults need no further word.
    explicit SceneRecord(std::string name) : name_(std::move(name)) {}

    // Any number fits any arithmetic type, so 2.7 read as an int passes and gives 2.
    template <class T>
    static bool fits(const nlohmann::json& value) {
        if constexpr (std::is_same_v<T, bool>)
            return value.is_boolean();
        else if constexpr (std::is_arithmetic_v<T>)
            return value.is_number();
        else
            return value.is_string();
    }

    const nlohmann::json* json_ = nullptr;
    std::string name_;
};
