#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

/// A JSON value. Asking for something that isn't there gives an empty answer, never a failure, so readers of files
/// and replies need no checks of their own: `reply["data"]["uid"].integer()`.
class Json {
public:
    using List = std::vector<Json>;
    using Fields = std::vector<std::pair<std::string, Json>>;  // in the order of the text

    Json() = default;
    Json(bool value) : value_(value) {}
    Json(int value) : value_(static_cast<int64_t>(value)) {}
    Json(int64_t value) : value_(value) {}
    Json(double value) : value_(value) {}
    Json(const char* value) : value_(std::string(value)) {}
    Json(std::string_view value) : value_(std::string(value)) {}
    Json(std::string value) : value_(std::move(value)) {}
    Json(List value) : value_(std::move(value)) {}
    Json(Fields value) : value_(std::move(value)) {}

    /// None where the text isn't JSON. Line comments are allowed, since people write layouts by hand.
    static std::optional<Json> parse(std::string_view text);
    std::string dump() const;  // compact

    bool is_null() const { return value_.index() == 0; }
    bool is_text() const { return std::holds_alternative<std::string>(value_); }
    bool is_number() const { return std::holds_alternative<int64_t>(value_) || std::holds_alternative<double>(value_); }
    bool is_list() const { return std::holds_alternative<List>(value_); }
    bool is_object() const { return std::holds_alternative<Fields>(value_); }

    bool flag(bool fallback = false) const;
    int64_t integer(int64_t fallback = 0) const;  // also from a text that holds a whole number
    double number(double fallback = 0) const;
    const std::string& text() const;  // "" where there is none
    std::string as_text() const;      // numbers and flags too

    const List& list() const;
    const Fields& fields() const;
    const Json& operator[](std::string_view key) const;
    const Json& operator[](size_t index) const;
    bool has(std::string_view key) const;
    bool operator==(const Json&) const = default;

    void set(std::string_view key, Json value);  // makes this an object
    void add(Json value);                        // makes this a list

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, List, Fields> value_;
};

/// A file of the resources; empty where it is missing or no JSON.
Json read_json_file(std::string_view name);
