/*
 * Keeps the table of registered types and moves values between Data and C++ fields. Register fills
 * the table while static objects are set up, and Find picks the type that a name in a content file
 * means. ReadRecord, WriteRecord and CopyRecord walk a type's fields through their ValueTypes,
 * which lead back to the ReadPlain and WritePlain overloads here. The context steers reading: with
 * ignoreUnknown set, fields that a type lacks are passed over instead of being errors. Calls that
 * content binds to events are parsed here too, into BoundCalls.
 */
#include <cxxabi.h>

#include <typeindex>
#include <unordered_map>

#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/register.h"

namespace lumo {

namespace {

struct Registered {
  TypeInfo type;
  std::string_view source;  // "minigames/care/socks_game": where its content would lie
};

struct TypeTable {
  // Types in different namespaces may share a short name, hence a multimap. Its nodes do not move,
  // which keeps the pointers in byType valid as more types are added.
  std::multimap<std::string, Registered, std::less<>> byShortName;
  std::unordered_map<std::type_index, const TypeInfo*> byType;
};
TypeTable& Types() {
  // Registrations run from static initialisers in several files, in no fixed order, so the table
  // is made by whichever call comes first.
  static TypeTable table;
  return table;
}

// Beyond these a number is a slip of the pen. The largest that mean something are a place far away, and a date.
constexpr double kLargestPlace = 1e6, kLargestNumber = 1e15;

double ReadNumber(const Data& data, const ReadContext& context, double largest) {
  if (!data.IsNumber()) context.Fail(data, "a number is wanted");
  bool isContent = !context.ignoreUnknown;
  if (isContent && std::abs(data.AsNumber()) > largest) context.Fail(data, data.ToText() + " is too large a number");
  return data.AsNumber();
}

std::vector<double> ReadNumbers(const Data& data, ReadContext& context, size_t least, size_t most) {
  std::vector<double> numbers;
  for (auto& item : data.Items()) numbers.push_back(ReadNumber(item, context, kLargestPlace));
  if (numbers.size() < least || numbers.size() > most)
    context.Fail(data, "a list of " + std::to_string(least) + " numbers is wanted");
  // Entries left out become 0, so a Vec3 given as [1, 2] reads as 1, 2, 0.
  numbers.resize(most);
  return numbers;
}

float F(double value) { return static_cast<float>(value); }

std::string_view ShortName(std::string_view name) { return name.substr(name.rfind(':') + 1); }

// An instance of a class template goes by the name that it was registered with.
std::string FullName(const TypeInfo& type) {
  std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.id->name(), nullptr, nullptr, nullptr), free);
  std::string name = text.get();
  if (name.find('<') != std::string::npos) return type.name;
  for (std::string_view silent : {"lumo::", "(anonymous namespace)::"})
    if (size_t at = name.find(silent); at != std::string::npos) name.erase(at, silent.size());
  return name;
}

// Best is the type beside whose code the file lies, then one of no family. Whatever else shares its name is doubtful.
long Closeness(const Registered& candidate, std::string_view file) {
  std::string_view place = candidate.source;
  // Tries the source path as a folder, then the folder around it, and returns the length of the
  // one that holds the file. For the source minigames/care/socks_game, a file inside that folder
  // scores 25 and one elsewhere under minigames/care scores 14, so the nearer type wins. The slash
  // test keeps minigames/care from matching minigames/careful.
  for (std::string_view folder : {place, place.substr(0, place.rfind('/'))})
    if (file.starts_with(folder) && file.substr(folder.size()).starts_with('/')) return std::ssize(folder);
  return candidate.type.name.find(':') == std::string::npos ? 0 : -1;
}

}  // namespace

EnumNames NamesInList(std::string_view list) {
  EnumNames names;
  list.remove_prefix(list.find("values = ") + 10);
  for (list = list.substr(0, list.rfind('>')); !list.empty();) {
    const std::string_view each = list.substr(0, list.find(", "));
    const size_t before = each.find_last_of(":)");  // "(lumo::Side)2" has no name
    // "lumo::Side::Left" has a colon before its last part and gives "Left". A value without a name
    // still adds an empty entry, because a name's place in the list stands for its value plus 1.
    names.push_back(each[before] == ':' ? each.substr(before + 1) : "");
    list.remove_prefix(std::min(list.size(), each.size() + 2));
  }
  return names;
}

std::string_view EnumName(const EnumNames& names, int value) {
  return value >= -1 && value + 1 < std::ssize(names) ? names[static_cast<size_t>(value + 1)] : "";
}

bool TryParseEnum(const EnumNames& names, std::string_view name, int& value) {
  const auto found = std::ranges::find(names, name);
  // Gaps in the list are empty strings, so an empty name would match one of them if it were not
  // refused.
  if (name.empty() || found == names.end()) return false;
  value = static_cast<int>(found - names.begin()) - 1;
  return true;
}

void TypeInfo::AddField(FieldInfo field) { fields.push_back(field); }
void TypeInfo::AddMethod(MethodInfo method) { methods.push_back(std::move(method)); }

const TypeInfo& TypeInfo::MakeRecord(const std::type_info& id, Describe describe) {
  auto* record = new TypeInfo;  // for as long as the program runs
  record->id = &id;
  record->name = id.name();
  describe(*record);
  return *record;
}

void TypeInfo::Register(std::string_view name, Describe describe, std::string_view sourceFile) {
  TypeInfo type;
  type.name = name;
  // This sets type.id, which FullName needs next; the name given above is what FullName falls back
  // on for an instance of a template.
  describe(type);
  type.name = FullName(type);
  std::string shortName(ShortName(type.name));
  // Sharing a short name is allowed, sharing a full one is not. Thrown from a static initialiser,
  // this ends the program as it starts.
  for (auto [each, last] = Types().byShortName.equal_range(shortName); each != last; ++each)
    if (each->second.type.name == type.name) throw std::logic_error("two types are registered as " + type.name);
  // Cuts app/src/minigames/care/socks_game.cpp down to minigames/care/socks_game. The stored view
  // stays valid because REGISTER_TYPE passes __FILE__, a literal.
  if (size_t at = sourceFile.rfind("src/"); at != std::string_view::npos) sourceFile.remove_prefix(at + 4);
  auto entry =
      Types().byShortName.emplace(shortName, Registered{std::move(type), sourceFile.substr(0, sourceFile.rfind('.'))});
  Types().byType[*entry->second.type.id] = &entry->second.type;
}

const TypeInfo* TypeInfo::Find(std::string_view name, std::string_view file) {
  const Registered *best = nullptr, *rival = nullptr;
  for (auto [each, last] = Types().byShortName.equal_range(ShortName(name)); each != last; ++each) {
    const Registered& candidate = each->second;
    std::string_view full = candidate.type.name;
    // A partial name must begin where a part of the full one does: ItemCard finds
    // DragPlace::ItemCard, but Place::ItemCard does not.
    if (!full.ends_with(name) || (full.size() > name.size() && full[full.size() - name.size() - 1] != ':')) continue;
    // The first match leads whatever its score. After that a closer one takes over and clears the
    // rival, an equally close one makes the earlier best its rival, and a farther one changes
    // nothing. Scores of 0, 0, 14 end without a rival; 14, 0, 14 end in the error below.
    long lead = best ? Closeness(candidate, file) - Closeness(*best, file) : 1;
    if (lead >= 0) rival = lead == 0 ? best : nullptr;
    if (lead >= 0) best = &candidate;
  }
  if (rival) throw DataError(std::string(file) + ": write " + best->type.name + " or " + rival->type.name);
  return best ? &best->type : nullptr;
}

const TypeInfo* TypeInfo::Find(const std::type_info& id) {
  auto found = Types().byType.find(id);
  return found == Types().byType.end() ? nullptr : found->second;
}

const FieldInfo* TypeInfo::FindField(std::string_view field) const {
  for (auto& candidate : fields)
    if (candidate.name == field) return &candidate;
  return nullptr;
}

const MethodInfo* TypeInfo::FindMethod(std::string_view method) const {
  for (auto& candidate : methods)
    if (candidate.name == method) return &candidate;
  return nullptr;
}

void ReadContext::Fail(const Data& at, const std::string& why) const {
  // A line of 0 counts as unknown and is left out, giving "shop.json: why" instead of
  // "shop.json:12: why".
  throw DataError(file + (at.line ? ":" + std::to_string(at.line) : "") + ": " + why);
}

Object* ReadContext::FindObject(const Data& data, const Wanted& wanted) {
  if (!wanted.isAsset) Fail(data, "only assets can be named here");
  Object* found = data.IsObject() ? Assets::Make(data, file) : Assets::FindAny(data.AsText(), wanted.type);
  if (!found) Fail(data, "there is no asset \"" + data.AsText() + "\"");
  if (!wanted.fits(found)) Fail(data, "an asset of another type is wanted here");
  return found;
}

std::vector<Object*> ReadContext::FindObjects(const Data& data, const Wanted&) { Fail(data, "a list is wanted"); }

// Outside texts say null where there is no list or no record. Content leaves such a field out.
static bool IsNoList(const Data& value, const FieldInfo& field, void* record, const ReadContext& context) {
  // Whether the field is a list is found by writing out its present value. Vec2, Color and the
  // like are written as lists too, so a null leaves them unchanged as well.
  return context.ignoreUnknown && value.IsNull() && field.type->write(field.address(record)).IsList();
}

void ReadRecord(void* record, const TypeInfo& type, const Data& data, ReadContext& context) {
  // Fields missing from the data are not visited below and keep what the record held; here a null
  // does the same for the whole record.
  if (context.ignoreUnknown && data.IsNull()) return;
  if (!data.IsObject()) context.Fail(data, "an object with fields is wanted");
  for (auto& [key, value] : data.Members()) {
    const FieldInfo* field = type.FindField(key);
    if (field) {
      if (!IsNoList(value, *field, record, context)) field->type->read(field->address(record), value, context);
    } else if (!context.ignoreUnknown) {
      context.Fail(value, type.name + " has no field \"" + key + "\"");
    }
  }
}

Data WriteRecord(const void* record, const TypeInfo& type) {
  Data object = Data::Object();
  for (auto& field : type.fields) object.Set(field.name, field.type->write(field.address(const_cast<void*>(record))));
  return object;
}

void CopyRecord(void* to, const void* from, const TypeInfo& type, const CopyContext& context) {
  for (auto& field : type.fields) field.type->copy(field.address(to), field.address(const_cast<void*>(from)), context);
}

void ReadPlain(bool& value, const Data& data, ReadContext& context) {
  if (data.kind() != Data::Kind::Bool && data.kind() != Data::Kind::Integer)
    context.Fail(data, "true or false is wanted");
  value = data.AsBool();
}

void ReadPlain(int64_t& value, const Data& data, ReadContext& context) {
  if (data.kind() != Data::Kind::Integer) ReadNumber(data, context, kLargestNumber);
  value = data.AsInteger();
}

void ReadPlain(double& value, const Data& data, ReadContext& context) {
  value = ReadNumber(data, context, kLargestNumber);
}

void ReadPlain(std::string& value, const Data& data, ReadContext& context) {
  if (!data.IsText() && !data.IsNull()) context.Fail(data, "a text is wanted");
  value = data.AsText();
}

void ReadPlain(Vec2& value, const Data& data, ReadContext& context) {
  if (data.IsNumber()) {
    float both = F(ReadNumber(data, context, kLargestPlace));
    value = {both, both};
    return;
  }
  auto numbers = ReadNumbers(data, context, 2, 2);
  value = {F(numbers[0]), F(numbers[1])};
}

void ReadPlain(Vec3& value, const Data& data, ReadContext& context) {
  if (data.IsNumber()) {
    float all = F(ReadNumber(data, context, kLargestPlace));
    value = {all, all, all};
    return;
  }
  auto numbers = ReadNumbers(data, context, 2, 3);
  value = {F(numbers[0]), F(numbers[1]), F(numbers[2])};
}

void ReadPlain(Color& value, const Data& data, ReadContext& context) {
  if (data.IsText()) {
    if (!Color::TryParse(data.AsText(), value)) context.Fail(data, "\"" + data.AsText() + "\" is no colour");
    return;
  }
  auto numbers = ReadNumbers(data, context, 3, 4);
  // ReadNumbers has padded a missing alpha with 0, so the size of the data decides, and three
  // numbers give an alpha of 1.
  value = {F(numbers[0]), F(numbers[1]), F(numbers[2]), data.Size() == 4 ? F(numbers[3]) : 1};
}

void ReadPlain(Rect& value, const Data& data, ReadContext& context) {
  auto numbers = ReadNumbers(data, context, 4, 4);
  value = {F(numbers[0]), F(numbers[1]), F(numbers[2]), F(numbers[3])};
}

void ReadPlain(Data& value, const Data& data, ReadContext&) { value = data; }

static Data NumberList(std::initializer_list<float> numbers) {
  Data list = Data::List();
  for (float number : numbers) list.Add(Data(static_cast<double>(number)));
  return list;
}
Data WritePlain(Vec2 v) { return NumberList({v.x, v.y}); }
Data WritePlain(Vec3 v) { return NumberList({v.x, v.y, v.z}); }
Data WritePlain(Color v) { return NumberList({v.r, v.g, v.b, v.a}); }
Data WritePlain(Rect v) { return NumberList({v.x, v.y, v.width, v.height}); }

void BoundCall::operator()(const Data& eventArgument) const {
  // Does nothing once the target is destroyed. A constant from content wins over the event's
  // argument.
  if (Object* object = target.Get()) method->call(object, constant.IsNull() ? eventArgument : constant);
}

std::shared_ptr<const BoundCall> MapBoundCall(const BoundCall& call, const CopyContext& context) {
  auto mapped = std::make_shared<BoundCall>(call);
  if (call.target) mapped->target = context.Map(call.target.Raw());
  return mapped;
}

static BoundCall ReadBoundCall(const Data& data, ReadContext& context) {
  const std::string& text = data.AsText();
  // The last dot before the bracket splits object from method, so a dot in the constant does no
  // harm. "Door.Open(0.5)" has that dot at 4 and the bracket at 9, which gives Door, Open and 0.5.
  // Without a bracket, find returns npos and the whole text is searched.
  size_t dot = text.rfind('.', text.find('('));
  if (!data.IsText() || dot == std::string::npos) context.Fail(data, "a call such as \"Game.Trigger_Win\" is wanted");
  size_t open = text.find('(', dot);
  std::string method = text.substr(dot + 1, open == std::string::npos ? open : open - dot - 1);

  BoundCall call;
  if (open != std::string::npos) {
    std::string constant = text.substr(open + 1, text.rfind(')') - open - 1);
    // Empty brackets leave the constant null, so the event's argument is passed on. What does not
    // parse as data is kept as text.
    if (!constant.empty() && !Data::TryParse(constant, call.constant)) call.constant = Data(constant);
  }
  // The object's component that has the method; the search asks each in turn.
  static std::string wantedMethod;
  // The test below captures nothing and reads the name from the static, so it has to be set before
  // the search.
  wantedMethod = method;
  Data owner(dot == 0 ? std::string(".") : text.substr(0, dot));
  owner.line = data.line;
  call.target = context.FindObject(owner, {typeid(Object), false, [](Object* object) {
                                             const TypeInfo* type = TypeInfo::Of(*object);
                                             return type && type->FindMethod(wantedMethod);
                                           }});
  call.method = TypeInfo::Of(*call.target)->FindMethod(method);
  return call;
}

std::vector<std::shared_ptr<const BoundCall>> ReadBoundCalls(const Data& data, ReadContext& context) {
  // A lone call counts as a list of one.
  if (!data.IsList()) return {std::make_shared<BoundCall>(ReadBoundCall(data, context))};
  std::vector<std::shared_ptr<const BoundCall>> calls;
  for (auto& item : data.Items()) calls.push_back(std::make_shared<BoundCall>(ReadBoundCall(item, context)));
  return calls;
}

}  // namespace lumo
