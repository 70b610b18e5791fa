#pragma once

#include "framework/core/singleton.h"

namespace lumo {

enum class Formatting { None, Indented };

class StringUtils {
 public:
  static std::string InLowerCase(std::string text);               // Latin letters, also ä and é
  static std::string InUpperCase(std::string text);               // Latin letters
  static std::string FirstCharToUpper(const std::string& input);  // Latin letters; throws on an empty text
  static std::string Colorize(const std::string& text, const std::string& color, bool bold = false);
  // Puts the values in place of {0}, {1} and so on. What they hold is not read as a place again.
  static std::string Fill(const std::string& pattern, const std::vector<std::string>& values);
};

struct StringTuple {
  std::string Key, Value;
  RECORD(Key, Value)
  std::string ToString() const { return "Key: " + Key + ", Value: " + Value; }
};

// A text that should hold a JSON object. It is read at once: on a worker, where the text comes from outside.
class JsonText {
 public:
  JsonText() = default;
  JsonText(const std::convertible_to<std::string_view> auto& text) : JsonText(Read(text)) {}
  const Data& Object() const;  // throws DataError when it is none
  // A text that holds more than so many: three letters of it can become an object with all its fields.
  void Refuse(size_t manyValues);

 private:
  static JsonText Read(std::string_view text);
  Data _data;
  std::string _error = "there is no text";
};

// For a class whose JSON is not its FIELDS: what the outside world may see and set, by the names used there.
//
//   void JsonForm(JsonFields& json) { json("token", _token)("error", _error); }
class JsonFields {
 public:
  JsonFields() = default;
  explicit JsonFields(const Data& from) : _from(&from) { _context.ignoreUnknown = _context.appendLists = true; }

  template <class V>
  JsonFields& operator()(std::string_view name, V& value) {
    if (!_from) {
      _written.Set(name, ValueCodec<V>::Write(value));
    } else if (const Data* found = _from->Find(name)) {
      _context.file = name;
      ValueCodec<V>::Read(value, *found, _context);
    }
    return *this;
  }
  const Data& Written() const { return _written; }

 private:
  const Data* _from = nullptr;
  ReadContext _context;
  Data _written = Data::Object();
};

// Records and assets as JSON text. Nothing here throws: a failure is one warning and false.
class JsonHandler {
 public:
  template <class T>
  static bool TrySerializeObjectToJson(const T& defaultObject, std::string& jsonData,
                                       Formatting formatting = Formatting::None) {
    return Write(FormOf(defaultObject), formatting, jsonData);
  }
  // What the text doesn't hold keeps its value; lists get the read items after those they have.
  template <class T>
  static bool TryPopulateObjectFromJson(const JsonText& jsonData, T& defaultObject, bool logError = true) {
    return Read(jsonData, FormOf(defaultObject), logError);
  }
  // With an absent key the object stays as it is and its own text is given.
  template <class T>
  static bool TryPopulateObjectFromPlayerPref(const std::string& prefKey, T& defaultObject, std::string& json,
                                              Formatting formatting = Formatting::None) {
    return Load(prefKey, FormOf(defaultObject), formatting, json);
  }
  template <class T>
  static bool TrySaveObjectIntoPlayerPref(const std::string& prefKey, const T& defaultObject, std::string& json,
                                          Formatting formatting = Formatting::None) {
    return Save(prefKey, FormOf(defaultObject), formatting, json);
  }

 private:
  struct Form {
    std::string name;  // for the log
    std::function<Data()> write;
    std::function<void(const Data&)> read;
  };
  template <class T>
  static Form FormOf(const T& value) {
    T& object = const_cast<T&>(value);
    if constexpr (requires(JsonFields& json) { object.JsonForm(json); }) {
      auto write = [&object] {
        JsonFields json;
        object.JsonForm(json);
        return json.Written();
      };
      auto read = [&object](const Data& data) {
        JsonFields json(data);
        object.JsonForm(json);
      };
      if constexpr (std::is_base_of_v<Object, T>) {
        return {object.Name(), write, read};
      } else {
        return {SimpleTypeName<T>(), write, read};
      }
    } else if constexpr (std::is_base_of_v<Object, T>) {
      const TypeInfo* type = TypeInfo::Of(value);
      if (!type) throw std::logic_error("the class is not registered");
      return FormOf(type->fromObject(&object), *type);
    } else {
      return FormOf(&object, RecordTypeOf<T>());
    }
  }
  static Form FormOf(void* object, const TypeInfo& type);
  static bool Write(const Form& form, Formatting formatting, std::string& json);
  static bool Read(const JsonText& json, const Form& form, bool logError);
  static bool Load(const std::string& key, const Form& form, Formatting formatting, std::string& json);
  static bool Save(const std::string& key, const Form& form, Formatting formatting, std::string& json);
};

}  // namespace lumo
