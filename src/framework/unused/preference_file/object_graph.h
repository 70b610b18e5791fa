#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace lumo {

// A graph of objects in the binary format [MS-NRBF]: as much of it as a table of plain records needs.

struct GraphObject;
using GraphValue =
    std::variant<std::monostate, int32_t, float, std::string, const GraphObject*>;  // booleans are 0 or 1

struct GraphObject {
  std::map<std::string, GraphValue, std::less<>> members;
  std::vector<GraphValue> items;  // of a list
};

// Throws std::runtime_error when the bytes are no such graph. What follows its end doesn't matter.
class ObjectGraph {
 public:
  explicit ObjectGraph(std::string_view bytes);
  const GraphObject& Root() const { return *root_; }

 private:
  std::deque<GraphObject> objects_;
  const GraphObject* root_ = nullptr;
};

// Writes the format's records one by one, in the order that the caller gives.
class ObjectGraphWriter {
 public:
  struct Member {
    enum Kind : uint8_t { Bool, Int, Float, Text, Class };
    std::string name;
    Kind kind;
    std::string className = {};
    int library = 0;  // of that class; 0 is the system's
  };

  explicit ObjectGraphWriter(int rootId);
  void Library(int id, std::string_view name);
  // The first object of a class describes it; its members' values follow.
  void FirstObject(int id, std::string_view className, int library, const std::vector<Member>& members);
  void NextObject(int id, int firstObject);
  void List(int id, size_t length, std::string_view systemClass);  // its items follow
  void Int(int32_t value) { Plain(value); }
  void Bool(bool value) { Plain(value); }
  void Float(float value) { Plain(value); }
  void Text(int id, std::string_view text);
  void Reference(int id);
  std::string End();

 private:
  template <class T>
  void Plain(T value) {
    bytes_.append(reinterpret_cast<const char*>(&value), sizeof value);
  }
  void Byte(int value) { bytes_ += static_cast<char>(value); }
  void Text(std::string_view text);
  std::string bytes_;
};

}  // namespace lumo
