#pragma once

#include "engine/engine.h"

namespace lumo {

enum class Formatting { None, Indented };

class StringUtils {
 public:
  static std::string FirstCharToUpper(const std::string& input);  // Latin letters; throws on an empty text
  static std::string Colorize(const std::string& text, const std::string& color, bool bold = false);
};

struct StringTuple {
  std::string Key, Value;
  RECORD(Key, Value)
  std::string ToString() const { return "Key: " + Key + ", Value: " + Value; }
};

// Records and assets as JSON text. Nothing here throws: a failure is one warning and false.
class JsonHandler {
 public:
  template <class T>
  static bool TrySerializeObjectToJson(const T& defaultObject, std::string& jsonData, Formatting formatting = Formatting::None) {
    return Write(Address(defaultObject), TypeOf(defaultObject), formatting, jsonData);
  }
  // What the text doesn't hold keeps its value; lists get the read items after those they have.
  template <class T>
  static bool TryPopulateObjectFromJson(const std::string& jsonData, T& defaultObject, bool logError = true) {
    return Read(jsonData, Address(defaultObject), TypeOf(defaultObject), logError);
  }
  // With an absent key the object stays as it is and its own text is given.
  template <class T>
  static bool TryPopulateObjectFromPlayerPref(const std::string& prefKey, T& defaultObject, std::string& json,
                                              Formatting formatting = Formatting::None) {
    return Load(prefKey, Address(defaultObject), TypeOf(defaultObject), formatting, json);
  }
  template <class T>
  static bool TrySaveObjectIntoPlayerPref(const std::string& prefKey, const T& defaultObject, std::string& json,
                                          Formatting formatting = Formatting::None) {
    return Save(prefKey, Address(defaultObject), TypeOf(defaultObject), formatting, json);
  }

 private:
  template <class T>
  static const TypeInfo& TypeOf(const T& value) {
    if constexpr (std::is_base_of_v<Object, T>) {
      const TypeInfo* type = TypeInfo::Of(value);
      if (!type) throw std::logic_error("the class is not registered");
      return *type;
    } else {
      return RecordTypeOf<T>();
    }
  }
  template <class T>
  static void* Address(const T& value) {
    if constexpr (std::is_base_of_v<Object, T>) {
      return TypeOf(value).fromObject(const_cast<T*>(&value));
    } else {
      return const_cast<T*>(&value);
    }
  }
  static bool Write(const void* object, const TypeInfo& type, Formatting formatting, std::string& json);
  static bool Read(const std::string& json, void* object, const TypeInfo& type, bool logError);
  static bool Load(const std::string& key, void* object, const TypeInfo& type, Formatting formatting, std::string& json);
  static bool Save(const std::string& key, const void* object, const TypeInfo& type, Formatting formatting, std::string& json);
};

// Whole values under a preference key.
class JsonFileLoader {
 public:
  template <class T>
  static bool TryLoadJsonFile(const std::string& filename, T& result) {
    std::string text = Preferences::GetString(filename);
    if (text.empty()) return false;
    try {
      ReadContext context;
      context.ignoreUnknown = true;
      T loaded{};
      ValueCodec<T>::Read(loaded, Data::Parse(text, filename), context);
      result = std::move(loaded);
      return true;
    } catch (const std::exception& error) {
      Log::Warning(std::string("Unable To Load Json File ") + error.what());
      return false;
    }
  }
  template <class T>
  static bool TrySaveJsonFile(const std::string& filename, const T& obj) {
    Preferences::SetString(filename, ValueCodec<T>::Write(obj).ToText());
    return true;
  }
};

}  // namespace lumo
