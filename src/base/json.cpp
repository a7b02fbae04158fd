#include "base/json.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "base/files.h"
#include "base/mistakes.h"
#include "base/text.h"

namespace {

constexpr size_t kMostDepth = 200;  // deeper texts come from nobody who means well

/// Builds a Json while the library reads the text.
class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    Json result;
    std::string fault;

    bool null() override { return put({}); }
    bool boolean(bool value) override { return put(value); }
    bool number_integer(int64_t value) override { return put(value); }
    bool number_unsigned(uint64_t value) override {
        return value <= INT64_MAX ? put(static_cast<int64_t>(value)) : put(static_cast<double>(value));
    }
    bool number_float(double value, const std::string&) override { return put(value); }
    bool string(std::string& value) override { return put(std::move(value)); }
    bool binary(nlohmann::json::binary_t&) override { return false; }
    bool start_object(size_t) override { return open(false); }
    bool start_array(size_t) override { return open(true); }
    bool end_object() override { return close(); }
    bool end_array() override { return close(); }
    bool key(std::string& name) override {
        open_.back().name = std::move(name);
        return true;
    }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& error) override {
        fault = error.what();  // "[…] parse error at line 3, column 5: …"
        return false;
    }

private:
    struct Open {
        bool is_list;
        Json::List entries;
        Json::Fields fields;
        std::string name;  // of the field that comes next
    };

    bool put(Json value) {
        if (open_.empty()) {
            result = std::move(value);
        } else if (open_.back().is_list) {
            open_.back().entries.push_back(std::move(value));
        } else {
            open_.back().fields.emplace_back(std::move(open_.back().name), std::move(value));
        }
        return true;
    }
    bool open(bool is_list) {
        open_.push_back({.is_list = is_list});
        return open_.size() <= kMostDepth;
    }
    bool close() {
        Open done = std::move(open_.back());
        open_.pop_back();
        return put(done.is_list ? Json(std::move(done.entries)) : Json(once_each(std::move(done.fields))));
    }

    /// A name that stands twice keeps its first place and has its last value.
    static Json::Fields once_each(Json::Fields fields) {
        const auto stands_before = [&](const auto& field) {
            return std::ranges::find(fields.data(), &field, field.first, &Json::Fields::value_type::first) != &field;
        };
        constexpr size_t kFew = 16;  // most objects: quicker without a map
        if (fields.size() <= kFew && std::ranges::none_of(fields, stands_before)) return fields;
        std::unordered_map<std::string, size_t> places;
        for (const auto& [name, value] : fields) places.emplace(name, places.size());
        if (places.size() == fields.size()) return fields;
        Json::Fields once(places.size());
        for (auto& field : fields) once[places[field.first]] = std::move(field);
        return once;
    }

    std::vector<Open> open_;
};

nlohmann::ordered_json plain(const Json& value) {
    if (value.is_object()) {
        nlohmann::ordered_json::object_t object;
        auto& fields = static_cast<nlohmann::ordered_json::object_t::Container&>(object);  // which seeks no doubles
        for (const auto& [name, field] : value.fields()) fields.emplace_back(name, plain(field));
        return object;
    }
    if (value.is_list()) {
        auto list = nlohmann::ordered_json::array();
        for (const Json& entry : value.list()) list.push_back(plain(entry));
        return list;
    }
    if (value.is_text()) return value.text();
    if (value.is_null()) return nullptr;
    if (!value.is_number()) return value.flag();
    const double number = value.number();
    const int64_t whole = value.integer();
    if (static_cast<double>(whole) == number) return whole;
    return number;
}

}  // namespace

std::optional<Json> Json::parse(std::string_view text) {
    Builder builder;
    if (!nlohmann::json::sax_parse(text, &builder, nlohmann::json::input_format_t::json, true, true))
        return std::nullopt;
    return std::move(builder.result);
}

std::string json_fault(std::string_view text) {
    Builder builder;
    nlohmann::json::sax_parse(text, &builder, nlohmann::json::input_format_t::json, true, true);
    return builder.fault.substr(std::min(builder.fault.find("line "), builder.fault.size()));
}

std::string Json::dump() const {
    return plain(*this).dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}

bool Json::flag(bool fallback) const {
    if (const auto* value = std::get_if<bool>(&value_)) return *value;
    return is_number() ? number() != 0 : fallback;
}

int64_t Json::integer(int64_t fallback) const {
    if (const auto* value = std::get_if<int64_t>(&value_)) return *value;
    if (const auto* value = std::get_if<double>(&value_)) {
        return std::abs(*value) < 9e18 ? static_cast<int64_t>(*value) : fallback;
    }
    if (const auto* value = std::get_if<bool>(&value_)) return *value;
    if (is_text()) return to_integer(text()).value_or(fallback);
    return fallback;
}

double Json::number(double fallback) const {
    if (const auto* value = std::get_if<int64_t>(&value_)) return static_cast<double>(*value);
    if (const auto* value = std::get_if<double>(&value_)) return *value;
    if (is_text()) return to_number(text()).value_or(fallback);
    return fallback;
}

const std::string& Json::text() const {
    static const std::string none;
    const auto* value = std::get_if<std::string>(&value_);
    return value ? *value : none;
}

std::string Json::as_text() const {
    if (is_text()) return text();
    return is_null() ? "" : dump();
}

const Json::List& Json::list() const {
    static const List none;
    const auto* value = std::get_if<List>(&value_);
    return value ? *value : none;
}

const Json::Fields& Json::fields() const {
    static const Fields none;
    const auto* value = std::get_if<Fields>(&value_);
    return value ? *value : none;
}

const Json& Json::operator[](std::string_view key) const {
    static const Json none;
    const auto found = std::ranges::find(fields(), key, &Fields::value_type::first);
    return found == fields().end() ? none : found->second;
}

const Json& Json::operator[](size_t index) const {
    static const Json none;
    return index < list().size() ? list()[index] : none;
}

bool Json::has(std::string_view key) const {
    return std::ranges::find(fields(), key, &Fields::value_type::first) != fields().end();
}

void Json::set(std::string_view key, Json value) {
    if (!is_object()) value_ = Fields();
    auto& fields = std::get<Fields>(value_);
    const auto found = std::ranges::find(fields, key, &Fields::value_type::first);
    if (found != fields.end()) {
        found->second = std::move(value);
    } else {
        fields.emplace_back(std::string(key), std::move(value));
    }
}

void Json::add(Json value) {
    if (!is_list()) value_ = List();
    std::get<List>(value_).push_back(std::move(value));
}

Json read_json_file(std::string_view name) { return Json::parse(resource_files().read(name)).value_or(Json()); }
