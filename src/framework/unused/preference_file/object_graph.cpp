/*
 * Reads a binary stream of records into linked objects, and writes such streams. GraphReader goes
 * through the bytes once, files objects and texts under their ids, and fills in references after
 * the end record. The objects lie in a deque, so pointers to them hold while more are added. The
 * writer leaves the order to its caller, who must send the values of an object or list right
 * behind its opening record and finish with End.
 */
#include "framework/unused/preference_file/object_graph.h"

#include <bit>
#include <cstring>
#include <stdexcept>

namespace lumo {

static_assert(std::endian::native == std::endian::little, "the format's numbers are read as they lie in memory");

namespace {

enum Record : uint8_t {
  kHeader = 0,
  kNextObject = 1,
  kFirstSystemObject = 4,
  kFirstObject = 5,
  kText = 6,
  kList = 7,
  kReference = 9,
  kNull = 10,
  kEnd = 11,
  kLibrary = 12
};
enum Type : uint8_t { kPlainType = 0, kTextType = 1, kSystemClassType = 3, kClassType = 4 };
enum PlainType : uint8_t { kBool = 1, kInt = 8, kFloat = 11 };

// The second field counts only when the first is kPlainType.
struct ValueLayout {
  uint8_t type = kPlainType, plain = 0;
};
// Both lists run in parallel: the value at a place belongs to the name at that place.
struct ClassLayout {
  std::vector<std::string> names;
  std::vector<ValueLayout> values;
};

class GraphReader {
 public:
  GraphReader(std::string_view bytes, std::deque<GraphObject>& objects) : bytes_(bytes), objects_(objects) {}

  const GraphObject* Read() {
    if (Byte() != kHeader) throw std::runtime_error("this is no object graph");
    int root = Int();
    // Passes over the three numbers that the writer puts behind the root's id.
    Take(12);
    for (uint8_t record = Byte(); record != kEnd; record = Byte()) ReadRecord(record);
    // Has to wait for the end record, since only then is each id known. An id that never came
    // throws.
    for (auto& [place, id] : references_) *place = Known(id);
    // The root's id might belong to a text, which is refused.
    auto* found = std::get_if<const GraphObject*>(&Known(root));
    if (!found) throw std::runtime_error("the graph's root is no object");
    return *found;
  }

 private:
  std::string_view Take(size_t count) {
    // Compares with what is left instead of adding to at_, so a huge count can't overflow.
    if (count > bytes_.size() - at_) throw std::runtime_error("the file ends too early");
    at_ += count;
    return bytes_.substr(at_ - count, count);
  }
  template <class T>
  T Plain() {
    T value;
    // Copied rather than cast, because a number may lie at any address in the stream.
    std::memcpy(&value, Take(sizeof value).data(), sizeof value);
    return value;
  }
  uint8_t Byte() { return Plain<uint8_t>(); }
  int32_t Int() { return Plain<int32_t>(); }
  size_t Count() {
    auto count = Plain<uint32_t>();
    // Checked before anything is resized, so a damaged count can't claim more items than the file
    // has bytes.
    if (count > bytes_.size() - at_)
      throw std::runtime_error("the file ends too early");  // each item takes a byte or more
    return count;
  }
  std::string Text() {
    uint32_t length = 0;
    // The length comes in groups of seven bits, lowest first, and a set high bit says that more
    // follow. 0xAC 0x02 gives 44 + (2 << 7) = 300. After five bytes the text is refused.
    for (int shift = 0; shift < 32; shift += 7) {
      uint8_t part = Byte();
      length |= static_cast<uint32_t>(part & 0x7f) << shift;
      if (part < 0x80) return std::string(Take(length));
    }
    throw std::runtime_error("a text's length is damaged");
  }

  // Class names and library ids are read only to get past them.
  ValueLayout ReadTypeDetails(uint8_t type) {
    ValueLayout layout{type};
    if (type == kPlainType) layout.plain = Byte();
    if (type == kSystemClassType || type == kClassType) Text();
    if (type == kClassType) Int();
    return layout;
  }

  GraphValue ReadPlain(uint8_t type) {
    if (type == kBool) return int32_t{Byte()};
    if (type == kInt) return Int();
    if (type == kFloat) return Plain<float>();
    throw std::runtime_error("values of type " + std::to_string(type) + " don't belong here");
  }

  GraphValue ReadRecord(uint8_t record) {
    switch (record) {
      case kLibrary: Int(), Text(); return {};
      case kNull: return {};
      case kText: {
        int id = Int();
        return known_[id] = Text();
      }
      case kFirstSystemObject:
      case kFirstObject: {
        int id = Int();
        // The layout is filed under its first object's id, by which kNextObject asks for it. A map
        // keeps it in place while nested objects add layouts of their own.
        auto [entry, isNew] = classes_.try_emplace(id);
        if (!isNew) throw std::runtime_error("object " + std::to_string(id) + " stands here twice");
        ReadClass(entry->second, record == kFirstObject);
        return ReadObject(id, entry->second);
      }
      case kNextObject: {
        int id = Int();
        auto found = classes_.find(Int());
        if (found == classes_.end()) throw std::runtime_error("an object's class is missing");
        return ReadObject(id, found->second);
      }
      case kList: return ReadList();
      default: throw std::runtime_error("records of kind " + std::to_string(record) + " don't belong here");
    }
  }

  void ReadClass(ClassLayout& layout, bool hasLibrary) {
    Text();  // its name
    layout.names.resize(Count());
    for (auto& name : layout.names) name = Text();
    // The type bytes stand together, and the details of each type follow only behind the last of
    // them.
    std::string_view types = Take(layout.names.size());
    for (char type : types) layout.values.push_back(ReadTypeDetails(static_cast<uint8_t>(type)));
    if (hasLibrary) Int();
  }

  GraphValue ReadObject(int id, const ClassLayout& layout) {
    GraphObject& object = objects_.emplace_back();
    known_[id] = &object;
    // Values carry no names in the stream, so their order alone ties them to the layout.
    for (size_t i = 0; i < layout.names.size(); ++i) ReadInto(object.members[layout.names[i]], layout.values[i]);
    return &object;
  }

  GraphValue ReadList() {
    int id = Int();
    if (Byte() != 0 || Int() != 1) throw std::runtime_error("only plain lists belong here");
    size_t length = Count();
    ValueLayout layout = ReadTypeDetails(Byte());
    GraphObject& list = objects_.emplace_back();
    known_[id] = &list;
    // Sized once before reading: references_ keeps the addresses of items, and growing the list
    // later could move them.
    list.items.resize(length);
    for (auto& item : list.items) ReadInto(item, layout);
    return &list;
  }

  // What is referred to may stand further behind.
  void ReadInto(GraphValue& place, ValueLayout layout) {
    if (layout.type == kPlainType) {
      place = ReadPlain(layout.plain);
      return;
    }
    uint8_t record = Byte();
    // Library records may stand in front of a value and are not the value themselves.
    for (; record == kLibrary; record = Byte()) ReadRecord(record);
    if (record == kReference) {
      // The place stays empty until Read fills it at the end.
      references_.emplace_back(&place, Int());
      return;
    }
    // Nested objects are read by recursion, so this bounds the stack: the twenty-first level
    // throws. The count isn't restored on a throw, as the whole reading ends with it.
    if (++depth_ > 20) throw std::runtime_error("objects lie too deep in each other");
    place = ReadRecord(record);
    --depth_;
  }

  GraphValue& Known(int id) {
    auto found = known_.find(id);
    if (found == known_.end()) throw std::runtime_error("object " + std::to_string(id) + " is missing");
    return found->second;
  }

  std::string_view bytes_;
  std::deque<GraphObject>& objects_;
  size_t at_ = 0;
  int depth_ = 0;
  std::map<int, GraphValue> known_;
  std::map<int, ClassLayout> classes_;
  // Each place still to be filled, with the id of what belongs there.
  std::vector<std::pair<GraphValue*, int>> references_;
};

}  // namespace

// The reader fills objects_ while root_ is being set, so objects_ must be declared before root_ in
// the class.
ObjectGraph::ObjectGraph(std::string_view bytes) : root_(GraphReader(bytes, objects_).Read()) {}

ObjectGraphWriter::ObjectGraphWriter(int rootId) {
  Byte(kHeader);
  for (int part : {rootId, -1, 1, 0}) Int(part);  // then no further header, and the format's version
}

void ObjectGraphWriter::Library(int id, std::string_view name) {
  Byte(kLibrary);
  Int(id);
  Text(name);
}

static uint8_t TypeOf(const ObjectGraphWriter::Member& member) {
  using Member = ObjectGraphWriter::Member;
  if (member.kind == Member::Text) return kTextType;
  if (member.kind != Member::Class) return kPlainType;
  // A library number of 0 means a system class, which carries no library id.
  return member.library ? kClassType : kSystemClassType;
}

void ObjectGraphWriter::FirstObject(int id, std::string_view className, int library,
                                    const std::vector<Member>& members) {
  Byte(library ? kFirstObject : kFirstSystemObject);
  Int(id);
  Text(className);
  Int(static_cast<int32_t>(members.size()));
  for (auto& member : members) Text(member.name);
  // Names, types and details go out in three separate passes, because ReadClass expects them in
  // that order.
  for (auto& member : members) Byte(TypeOf(member));
  for (auto& member : members) {
    if (TypeOf(member) == kPlainType)
      Byte(member.kind == Member::Bool ? kBool : member.kind == Member::Int ? kInt : kFloat);
    if (member.kind == Member::Class) Text(member.className);
    if (member.library) Int(member.library);
  }
  if (library) Int(library);
}

// firstObject is the id of an object already written with FirstObject; its layout is used again,
// so no names or types are repeated.
void ObjectGraphWriter::NextObject(int id, int firstObject) {
  Byte(kNextObject);
  Int(id);
  Int(firstObject);
}

void ObjectGraphWriter::List(int id, size_t length, std::string_view systemClass) {
  Byte(kList);
  Int(id);
  Byte(0);  // plain, of one dimension
  Int(1);
  Int(static_cast<int32_t>(length));
  // Items are declared as objects of one system class, so each must follow as a record of its own,
  // such as an object, a reference or a null.
  Byte(kSystemClassType);
  Text(systemClass);
}

void ObjectGraphWriter::Text(std::string_view text) {
  size_t length = text.size();
  // The counterpart of the reader's Text: 300 goes out as 0xAC 0x02, and a length below 128 takes
  // one byte.
  for (; length >= 0x80; length >>= 7) Byte(static_cast<int>(0x80 | (length & 0x7f)));
  Byte(static_cast<int>(length));
  bytes_ += text;
}

void ObjectGraphWriter::Text(int id, std::string_view text) {
  Byte(kText);
  Int(id);
  Text(text);
}

void ObjectGraphWriter::Reference(int id) {
  Byte(kReference);
  Int(id);
}

std::string ObjectGraphWriter::End() {
  Byte(kEnd);
  // The bytes are moved out, so the writer is spent after this.
  return std::move(bytes_);
}

}  // namespace lumo
