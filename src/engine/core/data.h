#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace lumo {

// A tree of plain values, as content files and JSON texts hold them. Members keep their order; each value knows the
// line it came from, so that a mistake can be named.
class Data {
 public:
  enum class Kind : uint8_t { Null, Bool, Integer, Number, Text, List, Object };
  using Member = std::pair<std::string, Data>;

  Data() = default;
  Data(bool value) : kind_(Kind::Bool), integer_(value) {}
  Data(int value) : kind_(Kind::Integer), integer_(value) {}
  Data(int64_t value) : kind_(Kind::Integer), integer_(value) {}
  Data(double value) : kind_(Kind::Number), number_(value) {}
  Data(std::string value) : kind_(Kind::Text), text_(std::move(value)) {}
  Data(const char* value) : Data(std::string(value)) {}
  static Data List() { return Data(Kind::List); }
  static Data Object() { return Data(Kind::Object); }

  // Comments are allowed. Throws DataError with the line on broken text.
  static Data Parse(std::string_view text, const std::string& file = "");
  static bool TryParse(std::string_view text, Data& result, std::string* error = nullptr);
  std::string ToText(bool indented = false) const;

  Kind kind() const { return kind_; }
  bool IsNull() const { return kind_ == Kind::Null; }
  bool IsText() const { return kind_ == Kind::Text; }
  bool IsList() const { return kind_ == Kind::List; }
  bool IsObject() const { return kind_ == Kind::Object; }
  bool IsNumber() const { return kind_ == Kind::Integer || kind_ == Kind::Number; }

  bool AsBool(bool otherwise = false) const;
  int64_t AsInteger(int64_t otherwise = 0) const;
  double AsNumber(double otherwise = 0) const;
  const std::string& AsText() const { return text_; }

  size_t Size() const { return IsObject() ? members_.size() : items_.size(); }
  const std::vector<Data>& Items() const { return items_; }
  const std::vector<Member>& Members() const { return members_; }
  std::vector<Data>& Items() { return items_; }
  std::vector<Member>& Members() { return members_; }
  const Data& operator[](size_t index) const { return items_.at(index); }
  // A null value when the member is missing.
  const Data& operator[](std::string_view key) const;
  const Data* Find(std::string_view key) const;
  void Add(Data item);
  Data& Set(std::string_view key, Data value);

  int line = 0;

 private:
  explicit Data(Kind kind) : kind_(kind) {}

  Kind kind_ = Kind::Null;
  int64_t integer_ = 0;
  double number_ = 0;
  std::string text_;
  std::vector<Data> items_;
  std::vector<Member> members_;
};

}  // namespace lumo
