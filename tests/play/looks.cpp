#include "looks.h"

#include "engine/draw/mesh.h"
#include "engine/particles/particles.h"
#include "engine/puppet/design.h"
#include "engine/puppet/puppet.h"
#include "seen.h"
#include "toolkit/minigame/item_drag.h"
#include "toolkit/minigame/item_place_base.h"
#include "toolkit/scenery/grows_with_stars.h"
#include "toolkit/scenery/reunion.h"

namespace lumo {

LOOKS(ItemDrag, [](auto& thing) {
  const bool isComing = thing.state == ItemDrag::kHidden && Tween::IsTweening(&thing);
  return isComing || thing.state == ItemDrag::kTaken ? "" : thing.objectID;
})
LOOKS(ItemPlaceBase, [](auto& place) { return place.placeID; })

using LookRule = std::vector<LookedAt> (*)();

static std::vector<LookRule>& Rules() {
  static std::vector<LookRule> rules;
  return rules;
}

bool AddLookRule(LookRule rule) {
  Rules().push_back(rule);
  return true;
}

namespace {

using Marks = SeenAndWanted::Marks;
using Choice = SeenAndWanted::Choice;

bool IsColourful(Color color) {
  constexpr float kGrey = 0.2f;
  float hue, saturation, value;
  color.ToHsv(hue, saturation, value);
  return saturation > kGrey && value > kGrey;
}

// A picture, a colour or a text; none for what only goes along.
Marks MarksOf(const Ref<Renderer>& part) {
  constexpr float kFaint = 0.1f;
  const bool isSeen = part->color.a >= kFaint && part->transform->WorldScale().y != 0;
  if (!isSeen || part.As<ParticleSystem>()) return {};
  if (auto label = part.As<Label>()) return label->text.empty() ? Marks() : Marks{"\"" + label->text + "\""};
  Marks marks;
  if (auto picture = part.As<SpriteRenderer>()) {
    if (!picture->sprite || picture->sprite->name == "shadow" || picture->sprite->name == "glow") return {};
    marks.insert(picture->sprite->name);
  } else if (auto puppet = part.As<Puppet>()) {
    marks.insert(puppet->design->name + " " + puppet->skin);
  }
  if (IsColourful(part->color)) marks.insert(part->color.WithAlpha(1).ToHtml());
  return marks;
}

Marks MarksOf(const Ref<Transform>& thing) {
  Marks marks;
  for (auto& part : thing->object->GetAllInChildren<Renderer>()) marks.merge(MarksOf(part));
  return marks;
}

bool Share(const Marks& some, const Marks& others) {
  return std::ranges::any_of(some, [&](auto& mark) { return others.contains(mark); });
}

// The picture "heart_red" is a heart, and red.
bool Names(const Marks& marks, const std::string& word) {
  auto isLetter = [](char c) { return std::isalpha(static_cast<unsigned char>(c)); };
  return std::ranges::any_of(marks, [&](const std::string& mark) {
    const size_t at = mark.find(word), end = at + word.size();
    if (at == std::string::npos || mark[0] == '#' || mark[0] == '"') return false;
    return (at == 0 || !isLetter(mark[at - 1])) && (end == mark.size() || !isLetter(mark[end]));
  });
}

std::string InWords(const Marks& marks) {
  std::string words;
  for (auto& mark : marks) words += " " + mark;
  return words;
}

// All that the rules name.
class Parts {
 public:
  Parts() {
    for (LookRule find : Rules())
      for (auto& each : find()) parts_.emplace(each.part.Get(), each);
    for (auto& growing : FindAll<GrowsWithStars>())
      grown_.insert(grown_.end(), growing->parts.begin(), growing->parts.end());
  }
  auto begin() const { return parts_.begin(); }
  auto end() const { return parts_.end(); }
  const LookedAt* Around(Ref<Transform> at) const {
    for (; at; at = at->Parent())
      if (auto found = parts_.find(at.Get()); found != parts_.end()) return &found->second;
    return nullptr;
  }
  // What earlier rounds have left there says nothing of this one.
  bool IsOfEarlierRounds(const Ref<Transform>& at) const {
    return at->GetInParents<Reunion>() || std::ranges::any_of(grown_, [&](auto& part) { return at->IsChildOf(part); });
  }

 private:
  std::map<const Transform*, LookedAt> parts_;
  std::vector<Ref<Transform>> grown_;
};

// Without what lies in it. Nothing where it was cut at run time: nobody knows what that shows.
std::string LookOf(const LookedAt& part, const Parts& parts) {
  std::multiset<std::string> looks;
  for (auto& each : part.part->object->GetAllInChildren<Renderer>()) {
    if (parts.Around(each->transform)->part != part.part || parts.IsOfEarlierRounds(each->transform)) continue;
    if (each.As<MeshRenderer>()) return "";
    if (const Marks marks = MarksOf(each); !marks.empty())
      looks.insert(InWords(marks) + " x" + std::to_string(std::lround(10 * each->transform->WorldScale().y)));
  }
  std::string all;
  for (auto& look : looks) all += look;
  return all;
}

Choice ChoiceOf(const Ref<Transform>& held, const Parts& parts) {
  const LookedAt* part = parts.Around(held);
  Choice choice{.own = MarksOf(held), .things = {held.Get()}};
  if (part) choice.wish = part->wish, choice.kind = part->kind;
  Marks common = choice.own;
  for (auto& other : FindAll<Transform>()) {
    if (other == held || !AreAlike(*other, *held)) continue;
    choice.things.insert(other.Get());
    Marks marks = MarksOf(other);
    std::erase_if(common, [&](auto& mark) { return !marks.contains(mark); });
    std::erase_if(marks, [&](auto& mark) { return choice.own.contains(mark); });
    const LookedAt* its = parts.Around(other);
    if (choice.wish.empty() || (its && !its->wish.empty() && its->wish != choice.wish)) choice.others.insert(marks);
  }
  std::erase_if(choice.own, [&](auto& mark) { return common.contains(mark); });
  return choice;
}

bool IsOfThing(const Choice& choice, Ref<Transform> at) {
  while (at && !choice.things.contains(at.Get())) at = at->Parent();
  return static_cast<bool>(at);
}

struct Shown {
  Marks onPlace, onOthers, beside;
};

// In "7 + 2 =" neither number is a wish.
bool IsInSum(const Ref<Transform>& part) {
  auto isEqualsSign = [](const Ref<Transform>& other) {
    const Ref<Label> label = other->Get<Label>();
    return label && label->text == "=";
  };
  return part->Parent() && std::ranges::any_of(part->Parent()->Children(), isEqualsSign);
}

Shown ShownBeside(const Choice& choice, const Parts& parts) {
  Shown shown;
  for (auto& each : FindAll<Renderer>()) {
    if (IsOfThing(choice, each->transform) || parts.IsOfEarlierRounds(each->transform)) continue;
    if (IsInSum(each->transform)) continue;
    const LookedAt* place = parts.Around(each->transform);
    if (place && place->kind == choice.kind) place = nullptr;
    (!place ? shown.beside : place->wish == choice.wish ? shown.onPlace : shown.onOthers).merge(MarksOf(each));
  }
  return shown;
}

// Of the scenery, which may show several, only a single one counts: that is a wish.
std::string FindWrongPicture(const Choice& choice, const Shown& shown) {
  Marks all = shown.onPlace;
  all.insert(shown.beside.begin(), shown.beside.end());
  for (const Marks* seen : {&shown.onPlace, &std::as_const(all)}) {
    if (Share(choice.own, *seen)) return "";
    std::set<Marks> wrong = choice.others;
    std::erase_if(wrong, [&](auto& marks) { return !Share(marks, *seen); });
    if (wrong.size() == 1 || (seen == &shown.onPlace && !wrong.empty()))
      return "\n    what is right is" + InWords(choice.own) + ", but what is shown is" + InWords(*wrong.begin());
  }
  return "";
}

using Row = std::map<float, std::string>;  // letters by their places

// Nothing where one is missing.
std::string Read(const Row& row) {
  std::string word;
  float last = 0, step = 0;
  for (auto& [x, letter] : row) {
    if (word.size() == 1) step = x - last;
    if (word.size() > 1 && x - last > 1.5f * step) return "";
    word += letter;
    last = x;
  }
  return word;
}

// Where letters are dragged, their places tell it.
std::set<std::string> WordsShown(const Choice& choice) {
  std::map<long, Row> rows;
  std::set<std::string> words;
  for (auto& label : FindAll<Label>()) {
    if (IsOfThing(choice, label->transform)) continue;
    if (label->text.size() > 1) words.insert(label->text);
    if (label->text.size() == 1) rows[std::lround(label->Position().y)][label->Position().x] = label->text;
  }
  for (auto& [y, row] : rows) words.insert(Read(row));
  return words;
}

std::string FindWordWithoutPicture(const Choice& choice) {
  Marks shown;
  for (auto& each : FindAll<Renderer>()) shown.merge(MarksOf(each));
  std::string found;
  for (auto& word : WordsShown(choice)) {
    auto isPartOf = [&](auto& mark) { return mark[0] != '"' && mark.find(word) != std::string::npos; };  // "ox", "fox"
    if (word.size() > 1 && Assets::Find<Sprite>(word) && std::ranges::none_of(shown, isPartOf))
      found += "\n    the word \"" + word + "\" stands there without its picture";
  }
  return found;
}

}  // namespace

bool Choice::IsNameOfAnother(const std::string& word) const {
  return word.size() > 1 && !Names(own, word) &&
         std::ranges::any_of(others, [&](auto& marks) { return Names(marks, word); });
}

std::string SeenAndWanted::Press(Vec2 finger) {
  pressed_ = finger;
  under_.clear();
  for (auto& collider : Query::AllAt(finger))
    for (Ref<Transform> at = collider->transform; at; at = at->Parent()) under_.emplace_back(at, Vec2(at->Position()));
  return FindOtherWish();
}

// What the game doesn't want yet, or no more, has no counterpart.
std::string SeenAndWanted::FindOtherWish() {
  const Parts parts;
  std::map<std::string, std::set<std::string>> kinds;  // by wish
  for (auto& [at, part] : parts) kinds[part.wish].insert(part.kind);
  std::string found;
  for (auto& [at, part] : parts) {
    const std::string look = !part.wish.empty() && kinds[part.wish].size() > 1 ? LookOf(part, parts) : "";
    if (look.empty()) continue;
    const std::string& before = wishes_.try_emplace(part.kind + look, part.wish).first->second;
    if (before != part.wish)
      found += "\n    \"" + at->Name() + "\" belongs to \"" + part.wish + "\", but what looked the same to \"" +
               before + "\":" + look;
  }
  return found;
}

// What has gone with the finger, as a whole.
Ref<Transform> SeenAndWanted::Held(Vec2 finger) const {
  constexpr float kLeast = 1;
  const Vec2 way = finger - pressed_;
  if (way.Length() < kLeast) return nullptr;
  Ref<Transform> held;
  for (auto& [thing, before] : under_) {
    const bool went = thing && Distance(Vec2(thing->Position()) - before, way) < way.Length() / 2;
    if (!went && held) break;
    if (went) held = thing;
  }
  return held;
}

std::string SeenAndWanted::Release(Vec2 finger) {
  choice_ = {};
  const Ref<Transform> held = Held(finger);
  if (!held) return "";
  const Parts parts;
  choice_ = ChoiceOf(held, parts);
  given_.emplace_back(Time::Real(), choice_.own);
  if (choice_.own.empty()) return "";
  const Shown shown = ShownBeside(choice_, parts);
  std::string found = FindWrongPicture(choice_, shown) + FindWordWithoutPicture(choice_);
  const std::string belongs = "\n   " + InWords(choice_.own) + " belongs to \"" + choice_.wish + "\", but ";
  if (!choice_.wish.empty() && Share(choice_.own, shown.onOthers) && !Share(choice_.own, shown.onPlace))
    found += belongs + "only another place shows it";
  if (choice_.IsNameOfAnother(choice_.wish)) found += belongs + "another thing is called so";
  return found;
}

// Once may be by chance. What is still on its way while a quick child gives the next one is named as it lands.
std::string SeenAndWanted::Hear(std::span<const std::string> lines) {
  constexpr double kOnItsWay = 2;  // seconds
  for (auto& line : lines) {
    const std::string word = line.substr(line.rfind('_') + 1);
    auto lands = [&](auto& given) { return Time::Real() < given.first + kOnItsWay && Names(given.second, word); };
    const Ref<AudioClip> clip = Assets::Find<AudioClip>(line);
    const bool isName = clip && clip->kind == "name" && std::ranges::none_of(given_, lands);
    if (isName && choice_.IsNameOfAnother(word) && ++misnamed_ > 1)
      return "\n    \"" + line + "\" is said of" + InWords(choice_.own);
  }
  return "";
}

}  // namespace lumo
