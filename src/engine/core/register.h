/*
 * Turns a type's description into tables through which values are read, written and copied without
 * knowing their C++ types. REGISTER_TYPE hands DescribeType to the registry; there a
 * FieldCollector pairs each field with a ValueType, whose three functions forward to ValueCodec.
 * Codecs call one another for nested values: a vector of records goes from the vector's codec
 * through the general one to ReadRecord, and from there to the codecs of the fields. Records get
 * their table at first use instead of being registered.
 */
#pragma once

#include "engine/core/type.h"

// Turns the FIELDS, METHODS and RECORD lines of type.h into tables.

namespace lumo {

// Written by the compiler: "... values = <lumo::Side::Left, lumo::Side::Right, (lumo::Side)2, ...>". One function for
// all values compiles far sooner than one for each.
template <class E, E... values>
constexpr std::string_view ListEnum() {
  // NamesInList searches this text for "values = ", so the template parameter has to keep that
  // name.
  return __PRETTY_FUNCTION__;
}
template <class E, int... index>
constexpr std::string_view ListEnum(std::integer_sequence<int, index...>) {
  // Indices 0 to 127 become the values -1 to 126; an enum value outside that range has no name
  // here.
  return ListEnum<E, static_cast<E>(index - 1)...>();
}
using EnumNames = std::vector<std::string_view>;  // from -1 on; empty where there is no such value
EnumNames NamesInList(std::string_view list);

template <class E>
const EnumNames& NamesOfEnum() {
  // The views point into the text of ListEnum, which lasts as long as the program. The vector is
  // never deleted, so names can still be looked up while static objects are destroyed.
  static const EnumNames& names = *new EnumNames(NamesInList(ListEnum<E>(std::make_integer_sequence<int, 128>())));
  return names;
}
std::string_view EnumName(const EnumNames& names, int value);
bool TryParseEnum(const EnumNames& names, std::string_view name, int& value);

template <class E>
std::string_view EnumName(E value) {
  return EnumName(NamesOfEnum<E>(), static_cast<int>(value));
}
template <class E>
bool TryParseEnum(std::string_view name, E& value) {
  int number = 0;
  const bool isKnown = TryParseEnum(NamesOfEnum<E>(), name, number);
  if (isKnown) value = static_cast<E>(number);
  return isKnown;
}

template <class T>
struct FieldCollector {
  using Type = T;
  TypeInfo& info;

  // The member pointer is a template argument, so the lambda captures nothing and can serve as a
  // plain function. It casts owner straight to T*, so it must be given the address of a T, which
  // fromObject finds for an Object. Only the address of the ValueType is stored and no record
  // table is built yet, so a record may hold a list of its own kind.
  template <auto member>
  void Field(std::string_view name) {
    using V = std::remove_reference_t<decltype(std::declval<T&>().*member)>;
    info.AddField({name, &ValueTypeOf<V>(), [](void* owner) -> void* { return &(static_cast<T*>(owner)->*member); }});
  }
  template <class C, class R>
  void Method(std::string_view name, R (C::*method)()) {
    info.AddMethod({name, [method](Object* target, const Data&) { (dynamic_cast<T*>(target)->*method)(); }});
  }
  template <class C, class R, class A>
  void Method(std::string_view name, R (C::*method)(A)) {
    info.AddMethod({name, [method](Object* target, const Data& constant) {
                      // Null data leaves the argument at its default, 0 for an int, and the method
                      // is still called.
                      std::remove_cvref_t<A> argument{};
                      ReadContext context;
                      if (!constant.IsNull()) {
                        ValueTypeOf<std::remove_cvref_t<A>>().read(&argument, constant, context);
                      }
                      (dynamic_cast<T*>(target)->*method)(argument);
                    }});
  }
};

// Takes what has a static Fields but is no Object: a record is read in place, field by field,
// while objects are reached through a Ref.
template <class T>
concept Record = !std::is_base_of_v<Object, T> && requires(FieldCollector<T>& collector) { T::Fields(collector); };

template <class T>
const TypeInfo& RecordTypeOf() {
  static const TypeInfo& info = TypeInfo::MakeRecord(typeid(T), [](TypeInfo& made) {
    FieldCollector<T> collector{made};
    T::Fields(collector);
  });
  return info;
}

void ReadPlain(bool& value, const Data& data, ReadContext& context);
void ReadPlain(int64_t& value, const Data& data, ReadContext& context);
void ReadPlain(double& value, const Data& data, ReadContext& context);
void ReadPlain(std::string& value, const Data& data, ReadContext& context);
void ReadPlain(Vec2& value, const Data& data, ReadContext& context);
void ReadPlain(Vec3& value, const Data& data, ReadContext& context);
void ReadPlain(Color& value, const Data& data, ReadContext& context);
void ReadPlain(Rect& value, const Data& data, ReadContext& context);
void ReadPlain(Data& value, const Data& data, ReadContext& context);
Data WritePlain(Vec2 value);
Data WritePlain(Vec3 value);
Data WritePlain(Color value);
Data WritePlain(Rect value);

// A value type that reads and writes itself: specialise this for it.
template <class V>
struct ValueCodec {
  // The order of the branches matters: bool is an integral type too and would otherwise be read as
  // a number. A type that fits no earlier branch needs a ReadPlain overload.
  static void Read(V& value, const Data& data, ReadContext& context) {
    if constexpr (std::is_same_v<V, bool>) {
      ReadPlain(value, data, context);
    } else if constexpr (std::is_enum_v<V>) {
      if (data.IsNumber()) {
        value = static_cast<V>(data.AsInteger());
      } else if (!TryParseEnum(data.AsText(), value)) {
        context.Fail(data, "unknown name \"" + data.AsText() + "\"");
      }
    } else if constexpr (std::is_integral_v<V>) {
      int64_t read = value;
      ReadPlain(read, data, context);
      value = static_cast<V>(read);
    } else if constexpr (std::is_floating_point_v<V>) {
      double read = value;
      ReadPlain(read, data, context);
      value = static_cast<V>(read);
    } else if constexpr (Record<V>) {
      ReadRecord(&value, RecordTypeOf<V>(), data, context);
    } else {
      ReadPlain(value, data, context);
    }
  }
  static Data Write(const V& value) {
    if constexpr (std::is_enum_v<V>) {
      // Written as its number, so a value without a name survives too: 2 goes out as 2 and comes
      // back through the number branch of Read.
      return Data(static_cast<int64_t>(value));
    } else if constexpr (std::is_same_v<V, bool>) {
      return Data(value);
    } else if constexpr (std::is_integral_v<V>) {
      return Data(static_cast<int64_t>(value));
    } else if constexpr (std::is_floating_point_v<V>) {
      return Data(static_cast<double>(value));
    } else if constexpr (Record<V>) {
      return WriteRecord(&value, RecordTypeOf<V>());
    } else if constexpr (std::is_constructible_v<Data, V>) {
      return Data(value);
    } else {
      return WritePlain(value);
    }
  }
  // Records go field by field, since a Ref, list or event inside must reach its own Copy to be
  // mapped. Plain assignment would leave it pointing to the original's targets.
  static void Copy(V& to, const V& from, const CopyContext& context) {
    if constexpr (Record<V>) {
      CopyRecord(&to, &from, RecordTypeOf<V>(), context);
    } else {
      to = from;
    }
  }
};

class Asset;
template <class T>
Wanted WantedFor() {
  return {typeid(T), std::is_base_of_v<Asset, T>, [](Object* object) { return dynamic_cast<T*>(object) != nullptr; }};
}

template <class T>
struct ValueCodec<Ref<T>> {
  static void Read(Ref<T>& value, const Data& data, ReadContext& context) {
    value = data.IsNull() ? nullptr : Ref<T>(dynamic_cast<T*>(context.FindObject(data, WantedFor<T>())));
  }
  static Data Write(const Ref<T>& value) {
    // Get gives none for a destroyed target, so such a reference is written like an unset one.
    auto* object = dynamic_cast<const Object*>(value.Get());
    return object ? Data(object->Name()) : Data();
  }
  static void Copy(Ref<T>& to, const Ref<T>& from, const CopyContext& context) {
    // An unset or destroyed target copies as none; only a live one is put to the context, which
    // says what takes its place.
    if (!from) {
      to = nullptr;
      return;
    }
    to = Ref<T>(dynamic_cast<T*>(context.Map(from.Handle()->object)));
  }
};

template <class T>
void ReadReferences(std::vector<Ref<T>>& value, const Data& data, ReadContext& context) {
  value.clear();
  for (Object* found : context.FindObjects(data, WantedFor<T>())) value.push_back(Ref<T>(dynamic_cast<T*>(found)));
}

template <class V>
struct ValueCodec<std::vector<V>> {
  static void Read(std::vector<V>& value, const Data& data, ReadContext& context) {
    if constexpr (requires { typename V::Target; }) {
      if (data.IsText()) return ReadReferences(value, data, context);
    }
    if (!data.IsList()) context.Fail(data, "a list is wanted");
    size_t start = context.appendLists ? value.size() : 0;
    // Shrinking first throws the old items away, so each new one begins at its defaults and a
    // field left out of the data keeps no earlier value. With 3 items here and 2 in the data,
    // replacing goes through sizes 3, 0, 2; appending goes through 3, 3, 5 and fills places 3 and
    // 4.
    value.resize(start);
    value.resize(start + data.Size());
    for (size_t i = 0; i < data.Size(); ++i) {
      // A std::vector<bool> hands out proxies instead of bool&, so its items cannot be passed to a
      // codec.
      if constexpr (std::is_same_v<V, bool>) {
        value[start + i] = data[i].AsBool();
      } else {
        ValueCodec<V>::Read(value[start + i], data[i], context);
      }
    }
  }
  static Data Write(const std::vector<V>& value) {
    Data list = Data::List();
    for (const auto& item : value) list.Add(ValueCodec<V>::Write(item));
    return list;
  }
  static void Copy(std::vector<V>& to, const std::vector<V>& from, const CopyContext& context) {
    if constexpr (std::is_same_v<V, bool>) {
      to = from;
    } else {
      to.clear();
      to.resize(from.size());
      for (size_t i = 0; i < from.size(); ++i) ValueCodec<V>::Copy(to[i], from[i], context);
    }
  }
};

template <class V, size_t count>
struct ValueCodec<std::array<V, count>> {
  static void Read(std::array<V, count>& value, const Data& data, ReadContext& context) {
    if (data.Size() > count) context.Fail(data, "at most " + std::to_string(count) + " values fit here");
    // Fewer entries than count leave the rest as they were: 2 entries for 4 places change only the
    // first two.
    for (size_t i = 0; i < data.Size(); ++i) ValueCodec<V>::Read(value[i], data[i], context);
  }
  static Data Write(const std::array<V, count>& value) {
    Data list = Data::List();
    for (const auto& item : value) list.Add(ValueCodec<V>::Write(item));
    return list;
  }
  static void Copy(std::array<V, count>& to, const std::array<V, count>& from, const CopyContext& context) {
    for (size_t i = 0; i < count; ++i) ValueCodec<V>::Copy(to[i], from[i], context);
  }
};

template <class V>
struct ValueCodec<std::map<std::string, V>> {
  static void Read(std::map<std::string, V>& value, const Data& data, ReadContext& context) {
    if (!data.IsObject()) context.Fail(data, "an object is wanted");
    value.clear();
    for (auto& [key, item] : data.Members()) ValueCodec<V>::Read(value[key], item, context);
  }
  static Data Write(const std::map<std::string, V>& value) {
    Data object = Data::Object();
    for (const auto& [key, item] : value) object.Set(key, ValueCodec<V>::Write(item));
    return object;
  }
  static void Copy(std::map<std::string, V>& to, const std::map<std::string, V>& from, const CopyContext& context) {
    to.clear();
    for (const auto& [key, item] : from) ValueCodec<V>::Copy(to[key], item, context);
  }
};

template <class V>
struct ValueCodec<std::optional<V>> {
  static void Read(std::optional<V>& value, const Data& data, ReadContext& context) {
    value.reset();
    if (!data.IsNull()) ValueCodec<V>::Read(value.emplace(), data, context);
  }
  static Data Write(const std::optional<V>& value) { return value ? ValueCodec<V>::Write(*value) : Data(); }
  static void Copy(std::optional<V>& to, const std::optional<V>& from, const CopyContext& context) {
    to.reset();
    if (from) ValueCodec<V>::Copy(to.emplace(), *from, context);
  }
};

// Content binds "Object.Method" or "Object.Method(constant)", one or a list. Without a constant, the event's first
// plain argument is passed on to a method that takes one.
struct BoundCall {
  Ref<Object> target;
  // Points into the type's own list of methods, so that list must not change once calls are bound.
  const MethodInfo* method = nullptr;
  Data constant;

  void operator()(const Data& eventArgument) const;
};
std::shared_ptr<const BoundCall> MapBoundCall(const BoundCall& call, const CopyContext& context);
std::vector<std::shared_ptr<const BoundCall>> ReadBoundCalls(const Data& data, ReadContext& context);

template <class... Args>
struct ValueCodec<Event<Args...>> {
  static void Read(Event<Args...>& value, const Data& data, ReadContext& context) {
    // Drops what content bound before, so reading twice does not make a method run twice.
    value.BoundByContent().clear();
    for (auto& call : ReadBoundCalls(data, context)) Bind(value, call);
  }
  static Data Write(const Event<Args...>&) { return Data(); }
  static void Copy(Event<Args...>& to, const Event<Args...>& from, const CopyContext& context) {
    to.BoundByContent().clear();
    for (auto& bound : from.BoundByContent()) Bind(to, MapBoundCall(*bound.call, context));
  }

 private:
  static void Bind(Event<Args...>& event, std::shared_ptr<const BoundCall> call) {
    // The lambda takes its own share of call before the move below, and so keeps the call alive as
    // long as the listener.
    Callback<Args...> listener(call->target.Raw(), [call](Args... args) { (*call)(FirstArgument(args...)); });
    event.BoundByContent().push_back({std::move(call), std::move(listener)});
  }
  static Data FirstArgument() { return Data(); }
  template <class A, class... Rest>
  static Data FirstArgument(const A& first, const Rest&...) {
    // Only the very first argument is looked at: (7, "a") gives 7, while a Vec2 in front gives
    // null even if a number follows.
    if constexpr (std::is_arithmetic_v<A> || std::is_enum_v<A> || std::is_same_v<A, std::string>) {
      return ValueCodec<A>::Write(first);
    } else {
      return Data();
    }
  }
};

template <class V>
const ValueType& ValueTypeOf() {
  // One table for each V. The void pointers must point to a V, which Field ensures by taking V
  // from the member itself.
  static const ValueType type{[](void* value, const Data& data, ReadContext& context) {
                                ValueCodec<V>::Read(*static_cast<V*>(value), data, context);
                              },
                              [](const void* value) { return ValueCodec<V>::Write(*static_cast<const V*>(value)); },
                              [](void* to, const void* from, const CopyContext& context) {
                                ValueCodec<V>::Copy(*static_cast<V*>(to), *static_cast<const V*>(from), context);
                              }};
  return type;
}

template <class T>
unsigned CallsOf();

template <class T>
void DescribeType(TypeInfo& info) {
  info.id = &typeid(T);
  FieldCollector<T> collector{info};
  T::Fields(collector);
  T::Methods(collector);
  if constexpr (!std::is_abstract_v<T>) info.create = []() -> Object* { return new T(); };
  // With several bases a T need not begin where its Object part does, so the field functions must
  // get this pointer and not the Object's own.
  info.fromObject = [](Object* object) -> void* { return dynamic_cast<T*>(object); };
  if constexpr (requires { T::kOrder; }) {
    info.order = T::kOrder;
    info.calls = CallsOf<T>();
  }
}

}  // namespace lumo

// The second step lets __COUNTER__ expand before ## joins it. Joined at once, two registrations in
// one file would get the same variable name.
#define LUMO_JOIN2(a, b) a##b
#define LUMO_JOIN(a, b) LUMO_JOIN2(a, b)
// In the class's .cpp file. Its name is taken from the type, with the namespaces inside lumo: "DragPlace::ItemCard".
#define REGISTER_TYPE(Class)                                               \
  [[maybe_unused]] static const bool LUMO_JOIN(registered_, __COUNTER__) = \
      (TypeInfo::Register(#Class, DescribeType<Class>, __FILE__), true);
