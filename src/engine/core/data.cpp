/*
 * Looks up and changes values in a Data tree, and turns JSON text into such trees and back. Parse
 * runs the nlohmann event parser over an iterator that counts lines; Builder receives the events,
 * stamps each value with the current line and hangs it under the innermost open container. ToText
 * goes the other way, copying the tree into an ordered JSON value and dumping that.
 */
#include "engine/core/data.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/core/type.h"

namespace lumo {

// A bool is stored as 0 or 1 in integer_, so whole numbers can share the test; 2.5 or a text gives
// the fallback.
bool Data::AsBool(bool otherwise) const {
  return kind_ == Kind::Bool || kind_ == Kind::Integer ? integer_ != 0 : otherwise;
}

int64_t Data::AsInteger(int64_t otherwise) const {
  if (kind_ == Kind::Integer || kind_ == Kind::Bool) return integer_;
  // Casting a double beyond the int64_t range is undefined, hence the clamp. The cast drops the
  // fraction: -2.7 gives -2.
  constexpr double kLargest = 9e18;
  return kind_ == Kind::Number ? static_cast<int64_t>(std::clamp(number_, -kLargest, kLargest)) : otherwise;
}

// Unlike AsInteger, this gives the fallback for a bool.
double Data::AsNumber(double otherwise) const {
  if (kind_ == Kind::Integer) return static_cast<double>(integer_);
  return kind_ == Kind::Number ? number_ : otherwise;
}

const Data* Data::Find(std::string_view key) const {
  for (auto& [name, value] : members_)
    if (name == key) return &value;
  return nullptr;
}

const Data& Data::operator[](std::string_view key) const {
  // One shared null stands in for what is missing, so lookups can be chained: data["a"]["b"] is
  // null, not an error, when "a" is absent.
  static const Data null;
  const Data* found = Find(key);
  return found ? *found : null;
}

void Data::Add(Data item) {
  kind_ = Kind::List;
  items_.push_back(std::move(item));
}

// Replaces in place, so a member keeps its position. The returned reference holds only until the
// member list next grows.
Data& Data::Set(std::string_view key, Data value) {
  kind_ = Kind::Object;
  for (auto& [name, existing] : members_)
    if (name == key) return existing = std::move(value);
  return members_.emplace_back(std::string(key), std::move(value)).second;
}

namespace {

// Reads ahead by at most one character, so the line of a value is right as it is reported.
struct CountingIterator {
  using iterator_category = std::input_iterator_tag;
  using value_type = char;
  using difference_type = std::ptrdiff_t;
  using pointer = const char*;
  using reference = const char&;

  const char* at;
  // A pointer, so that copies the parser makes of the iterator all advance one count.
  int* line;
  const char& operator*() const { return *at; }
  CountingIterator& operator++() {
    // The count rises on leaving the newline, not on reaching it, so a value ending right before
    // it still gets its own line.
    if (*at == '\n') ++*line;
    ++at;
    return *this;
  }
  CountingIterator operator++(int) {
    CountingIterator old = *this;
    ++*this;
    return old;
  }
  bool operator==(const CountingIterator& other) const { return at == other.at; }
  bool operator!=(const CountingIterator& other) const { return at != other.at; }
};

// Returning false from an event stops the parse; error then holds the reason that Parse puts into
// its exception.
class Builder : public nlohmann::json::json_sax_t {
 public:
  explicit Builder(const int& line) : line_(line) {}
  bool null() override { return Put(Data()); }
  bool boolean(bool value) override { return Put(Data(value)); }
  bool number_integer(int64_t value) override { return Put(Data(value)); }
  // The parser sends whole numbers without a minus sign here and the others to number_integer;
  // both become the same kind.
  bool number_unsigned(uint64_t value) override { return Put(Data(static_cast<int64_t>(value))); }
  bool number_float(double value, const std::string&) override { return Put(Data(value)); }
  bool string(std::string& value) override { return Put(Data(std::move(value))); }
  bool binary(binary_t&) override { return false; }
  bool start_object(size_t) override { return Open(Data::Object()); }
  bool end_object() override { return Close(); }
  bool start_array(size_t) override { return Open(Data::List()); }
  bool end_array() override { return Close(); }
  bool key(std::string& value) override {
    if (IsKnown(value)) {
      error = "\"" + value + "\" stands here twice";
      return false;
    }
    // Held until the value arrives, when Place moves it into the new member.
    key_ = value;
    return true;
  }
  bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& exception) override {
    std::string text = exception.what();
    size_t start = text.find("column ");  // the place is ours to tell: comments included
    start = start == std::string::npos ? std::string::npos : text.find(": ", start);
    error = start == std::string::npos ? text : text.substr(start + 2);
    error = error.substr(0, error.find("; last read"));  // it may be a secret, and errors go to the log
    return false;
  }

  Data root;
  std::string error;

 private:
  // Most objects are small and are simply searched; a large one gets an index of its keys.
  bool IsKnown(const std::string& key) {
    constexpr size_t few = 32;
    const Data& object = *open_.back();
    if (object.Size() < few) return object.Find(key);
    std::set<std::string>& keys = keys_.back();
    // Filled once, when the 33rd key arrives and 32 members are stored. Later keys enter through
    // the insert below, which also tells whether they were there.
    if (keys.empty())
      for (auto& member : object.Members()) keys.insert(member.first);
    return !keys.insert(key).second;
  }
  Data* Place(Data value) {
    value.line = line_;
    // With nothing open, the value is the root itself.
    if (open_.empty()) return &(root = std::move(value));
    Data& parent = *open_.back();
    if (parent.IsList()) {
      parent.Add(std::move(value));
      return &parent.Items().back();
    }
    // Appends without a search, because key() has already refused duplicates.
    return &parent.Members().emplace_back(std::move(key_), std::move(value)).second;
  }
  bool Put(Data value) {
    Place(std::move(value));
    return true;
  }
  bool Open(Data value) {
    constexpr size_t deepest = 200;  // what comes from outside must not use up the stack
    // 200 nested containers pass and the 201st is refused. The limit also bounds the recursion of
    // Write for parsed trees.
    if (open_.size() == deepest) {
      error = "values lie too deep in each other";
      return false;
    }
    open_.push_back(Place(std::move(value)));
    keys_.emplace_back();
    return true;
  }
  bool Close() {
    open_.pop_back();
    keys_.pop_back();
    return true;
  }

  const int& line_;
  std::string key_;
  // Pointers into the vectors of the parents. They stay valid because a container gets no further
  // item while one of its children is open, so its vector cannot reallocate under them.
  std::vector<Data*> open_;
  // Pushed and popped together with open_, so the back of both belongs to the same container.
  std::vector<std::set<std::string>> keys_;  // of each that is open
};

// Recurses into a fresh null element or member, which the call then fills. The ordered JSON type
// keeps members in the tree's order; the plain one would sort them by key.
void Write(const Data& data, nlohmann::ordered_json& json) {
  switch (data.kind()) {
    case Data::Kind::Null: json = nullptr; break;
    case Data::Kind::Bool: json = data.AsBool(); break;
    case Data::Kind::Integer: json = data.AsInteger(); break;
    case Data::Kind::Number: json = data.AsNumber(); break;
    case Data::Kind::Text: json = data.AsText(); break;
    case Data::Kind::List:
      json = nlohmann::ordered_json::array();
      for (auto& item : data.Items()) Write(item, json.emplace_back());
      break;
    case Data::Kind::Object:
      json = nlohmann::ordered_json::object();
      for (auto& [key, value] : data.Members()) Write(value, json[key]);
      break;
  }
}

}  // namespace

Data Data::Parse(std::string_view text, const std::string& file) {
  // Shared by both iterators and the builder, which reads it by reference whenever it places a
  // value.
  int line = 1;
  Builder builder(line);
  std::string copy(text);  // ends in a zero, which the reader may look at
  CountingIterator begin{copy.data(), &line}, end{copy.data() + copy.size(), &line};
  // The first true makes anything after the root value an error, the second skips comments.
  bool ok = nlohmann::json::sax_parse(begin, end, &builder, nlohmann::json::input_format_t::json, true, true);
  if (!ok) throw DataError(file + ":" + std::to_string(line) + ": " + builder.error);
  return std::move(builder.root);
}

bool Data::TryParse(std::string_view text, Data& result, std::string* error) {
  try {
    // Assigned only after Parse has returned, so broken text leaves the result as it was.
    result = Parse(text);
    return true;
  } catch (const DataError& broken) {
    if (error) *error = broken.what();
    return false;
  }
}

std::string Data::ToText(bool indented) const {
  nlohmann::ordered_json json;
  Write(*this, json);
  // An indent of -1 puts all on one line. Text stays UTF-8 rather than being escaped to ASCII, and
  // invalid bytes are replaced instead of making dump throw.
  return json.dump(indented ? 2 : -1, ' ', false, nlohmann::json::error_handler_t::replace);
}

}  // namespace lumo
