#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/callback.h"
#include "engine/core/data.h"
#include "engine/core/math.h"
#include "engine/core/object.h"

// A class names what scenes, assets and copies carry, in one line at its top:
//
//   class ItemBox : public ItemPlaceBase {
//     FIELDS(ItemPlaceBase, SR_Body, _showDelay)       // opens the public part of the class
//     METHODS(ItemPlaceBase, Trigger_ButtonClick_Home)  // callable by name from content
//
// and its .cpp file registers it: REGISTER_TYPE(ItemBox). Plain records write RECORD(color, count) and need no more.

namespace lumo {

class TypeInfo;

// Wrong content, with file, line and object in its text.
class DataError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// What a reference in content must lead to.
struct Wanted {
  const std::type_info& type;
  bool isAsset;
  bool (*fits)(Object*);
};

// What reading a value from content may need: where it stands and how names turn into objects and assets.
class ReadContext {
 public:
  virtual ~ReadContext() = default;
  [[noreturn]] virtual void Fail(const Data& at, const std::string& why) const;
  // By name: an object, a component of the wanted type on it, or an asset.
  virtual Object* FindObject(const Data& data, const Wanted& wanted);
  // For a list given as one text, such as "Boxes/*".
  virtual std::vector<Object*> FindObjects(const Data& data, const Wanted& wanted);

  bool appendLists = false;    // keeps what lists hold already
  bool ignoreUnknown = false;  // outside texts may hold fields we don't know; content may not
  std::string file;
};

// Maps the objects of an original to those of its copy.
class CopyContext {
 public:
  virtual ~CopyContext() = default;
  virtual Object* Map(Object* original) const { return original; }
};

struct MethodInfo {
  std::string_view name;
  // The constant comes from content; null when there is none.
  std::function<void(Object* target, const Data& constant)> call;
};

void ReadRecord(void* record, const TypeInfo& type, const Data& data, ReadContext& context);
Data WriteRecord(const void* record, const TypeInfo& type);
void CopyRecord(void* to, const void* from, const TypeInfo& type, const CopyContext& context);

// How values of one C++ type are read, written and copied.
struct ValueType {
  void (*read)(void* value, const Data& data, ReadContext& context);
  Data (*write)(const void* value);
  void (*copy)(void* to, const void* from, const CopyContext& context);
};
template <class V>
const ValueType& ValueTypeOf();

struct FieldInfo {
  std::string_view name;
  const ValueType* type;
  void* (*address)(void* owner);
};

class TypeInfo {
 public:
  std::string name;
  const std::type_info* id = nullptr;
  std::vector<FieldInfo> fields;
  std::vector<MethodInfo> methods;
  Object* (*create)() = nullptr;  // none for records and abstract classes
  void* (*fromObject)(Object*) = nullptr;
  unsigned calls = 0;  // which engine calls the class answers, see component.h
  int order = 0;

  const FieldInfo* FindField(std::string_view field) const;
  const MethodInfo* FindMethod(std::string_view method) const;

  // Namespaces may be left out. Of several types, content gets the one whose code lies where its file does.
  static const TypeInfo* Find(std::string_view name, std::string_view file = {});
  static const TypeInfo* Find(const std::type_info& id);
  static const TypeInfo* Of(const Object& object) { return Find(typeid(object)); }
  using Describe = void (*)(TypeInfo& type);
  static void Register(std::string_view name, Describe describe, std::string_view sourceFile);
  static const TypeInfo& MakeRecord(const std::type_info& id, Describe describe);

  // Not in the header, for thousands of classes are described.
  void AddField(FieldInfo field);
  void AddMethod(MethodInfo method);
};

// Names of enumeration values, taken from the compiler: values -1 to 126.
template <class E>
std::string_view EnumName(E value);
template <class E>
bool TryParseEnum(std::string_view name, E& value);

}  // namespace lumo

#define LUMO_EXPAND(...) LUMO_EXPAND3(LUMO_EXPAND3(LUMO_EXPAND3(LUMO_EXPAND3(__VA_ARGS__))))
#define LUMO_EXPAND3(...) LUMO_EXPAND2(LUMO_EXPAND2(LUMO_EXPAND2(LUMO_EXPAND2(__VA_ARGS__))))
#define LUMO_EXPAND2(...) LUMO_EXPAND1(LUMO_EXPAND1(LUMO_EXPAND1(LUMO_EXPAND1(__VA_ARGS__))))
#define LUMO_EXPAND1(...) __VA_ARGS__
#define LUMO_PARENS ()
#define LUMO_EACH(macro, ...) __VA_OPT__(LUMO_EXPAND(LUMO_EACH_STEP(macro, __VA_ARGS__)))
#define LUMO_EACH_STEP(macro, first, ...) macro(first) __VA_OPT__(LUMO_EACH_AGAIN LUMO_PARENS(macro, __VA_ARGS__))
#define LUMO_EACH_AGAIN() LUMO_EACH_STEP
#define LUMO_FIELD(field) visitor.template Field<&Self_::field>(#field);
#define LUMO_METHOD(method) visitor.Method(#method, &Self_::method);

// The class under description is the visitor's own, so that a template base needs no name of its own here.
#define FIELDS(Base, ...)                                  \
 public:                                                   \
  template <class Visitor>                                 \
  static void Fields(Visitor& visitor) {                   \
    using Self_ [[maybe_unused]] = typename Visitor::Type; \
    Base::Fields(visitor);                                 \
    LUMO_EACH(LUMO_FIELD, __VA_ARGS__)                     \
  }
#define METHODS(Base, ...)                                 \
 public:                                                   \
  template <class Visitor>                                 \
  static void Methods(Visitor& visitor) {                  \
    using Self_ [[maybe_unused]] = typename Visitor::Type; \
    Base::Methods(visitor);                                \
    LUMO_EACH(LUMO_METHOD, __VA_ARGS__)                    \
  }
#define RECORD(...)                                        \
  template <class Visitor>                                 \
  static void Fields(Visitor& visitor) {                   \
    using Self_ [[maybe_unused]] = typename Visitor::Type; \
    LUMO_EACH(LUMO_FIELD, __VA_ARGS__)                     \
  }
