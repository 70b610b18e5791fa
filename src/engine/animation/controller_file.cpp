
#include "engine/animation/controller.h"
#include "engine/core/register.h"
#include "engine/core/strings.h"

// content/animations/<name>.json. Only "states" is needed; a state plays the clip of its own name.
//
//   {
//     "parameters": {"asleep": false, "pace": 1},      // bools and numbers; every other name is a trigger
//     "blend": 0.1,                                    // seconds from pose to pose, unless a state has its own
//     "states": {                                      // begins with the first
//       "idle": {},
//       "jump": {"on": "Jump", "then": "idle"},        // from any state; goes on when its clip ends
//       "walk": {"clip": "steps", "speed": "pace", "loop": true, "blend": 0.3,
//                "next": {"idle": "pace < 0.1", "nap": ["asleep, end 2", "Yawn"]}}
//     },                                               // all conditions of a text, or another text of the list
//     "layers": [{"blink": {}}],                       // more sets of states that run at the same time
//     "clips": {
//       "idle": {"loop": true, "tracks": {"Body: *scale.y": [[0, 1], [1, 1.05], [2, 1]]}},
//       "jump": {"tracks": {"+position.y": [[0, 0], [0.3, 2, "OutQuad"], [0.6, 0, "InQuad"]],
//                           "Body/Face: sprite": [[0, "happy"], [0.6, "calm"]], "Tail?: angle": [[0, 0], [0.6, 90]]},
//                "calls": [[0.3, "PlayStep"], [0.6, "Say", "hello"]]}
//     }
//   }
//
// Tracks: the object's path below the animator's own ("?" when some lack it), then position, scale, angle, active, or a
// field such as color, order, "Label.fontSize". "+" and "*" work on the value it had at first. Keys are [time, value],
// joined smoothly without overshooting, or by the ease that leads to the key ("Linear", "OutBounce", "Step"). Numbers
// have the first key's value until its time; all else stays as it was.

namespace lumo {
namespace {

struct ClipEntry {
  bool loop = false;
  float length = 0;
  Data tracks;
  std::vector<Data> calls;
  RECORD(loop, length, tracks, calls)
};
struct StateEntry {
  std::string clip, then;
  std::optional<bool> loop;
  std::optional<float> blend;
  Data speed, offset, on, next;
  RECORD(clip, then, loop, blend, speed, offset, on, next)
};
struct FileEntry {
  float blend = 0;
  Data parameters, states, clips;
  std::vector<Data> layers;
  RECORD(blend, parameters, states, layers, clips)
};

bool ParseInto(std::string_view text, float& number) {
  std::optional<float> read = ParseNumber<float>(text);
  if (read) number = *read;
  return read.has_value();
}

class ControllerReader {
 public:
  ControllerReader(AnimatorController& made, std::string file) : made_(made) { context_.file = std::move(file); }

  void Read(const Data& data) {
    FileEntry entry;
    ValueCodec<FileEntry>::Read(entry, data, context_);
    blend_ = entry.blend;
    for (auto& [name, value] : Members(entry.parameters)) ReadParameter(name, value);
    for (auto& [name, clip] : Members(entry.clips)) ReadClip(name, clip);
    if (!entry.states.IsObject()) context_.Fail(data, "an animation needs \"states\"");
    ReadLayer(entry.states);
    for (auto& layer : entry.layers) ReadLayer(layer);
  }

 private:
  // What is left out has none. A list or a lone name would be passed over.
  const std::vector<Data::Member>& Members(const Data& data) const {
    if (!data.IsNull() && !data.IsObject()) context_.Fail(data, "names with their values are wanted: {\"name\": ...}");
    return data.Members();
  }

  void ReadParameter(const std::string& name, const Data& value) {
    bool isBool = value.kind() == Data::Kind::Bool;
    if (!isBool && !value.IsNumber()) context_.Fail(value, "a parameter starts as true, false or a number");
    made_.parameters.push_back({name, isBool ? AnimatorParameter::Kind::Bool : AnimatorParameter::Kind::Number,
                                isBool ? value.AsBool() : static_cast<float>(value.AsNumber())});
  }

  void ReadClip(const std::string& name, const Data& data) {
    ClipEntry entry;
    ValueCodec<ClipEntry>::Read(entry, data, context_);
    if (entry.length < 0) context_.Fail(data, "a clip can't be shorter than nothing");
    AnimationClip clip{name, entry.length, entry.loop, {}, {}};
    for (auto& [property, keys] : Members(entry.tracks)) ReadTrack(clip, property, keys);
    for (auto& call : entry.calls) {
      if (call.Items().size() < 2 || !call[0].IsNumber() || !call[1].IsText())
        context_.Fail(call, "[time, \"Method\"] is wanted");
      clip.calls.push_back(
          {static_cast<float>(call[0].AsNumber()), call[1].AsText(), call.Size() > 2 ? call[2] : Data()});
    }
    if (entry.length == 0) clip.length = LastTime(clip);
    made_.clips.push_back(std::move(clip));
  }

  static float LastTime(const AnimationClip& clip) {
    float last = 0;
    for (auto& track : clip.tracks) last = std::max(last, track.steps.back().first);
    for (auto& call : clip.calls) last = std::max(last, call.time);
    return last;
  }

  void ReadTrack(AnimationClip& clip, std::string_view text, const Data& keys) {
    AnimationTrack track;
    size_t colon = text.find(": ");
    if (colon != std::string_view::npos) {
      track.target = text.substr(0, colon);
      text = Trimmed(text.substr(colon + 1));
    }
    track.optional = track.target.ends_with('?');
    if (track.optional) track.target.pop_back();
    if (text.starts_with('+')) track.mode = AnimationTrack::Mode::Add;
    if (text.starts_with('*')) track.mode = AnimationTrack::Mode::Multiply;
    track.property = text.substr(track.mode == AnimationTrack::Mode::Set ? 0 : 1);

    if (keys.Items().empty()) context_.Fail(keys, "a track needs keys such as [[0, 1], [0.5, 2]]");
    float last = -1;
    for (auto& key : keys.Items()) {
      if (key.Items().size() < 2 || !key[0].IsNumber()) context_.Fail(key, "a key is [time, value]");
      track.steps.push_back({static_cast<float>(key[0].AsNumber()), key[1]});
      if (track.steps.back().first <= last) context_.Fail(key, "keys must be in order of time");
      last = track.steps.back().first;
    }
    AddParts(clip, track, keys);
  }

  // A colour, point or size is a number for each of its parts.
  void AddParts(AnimationClip& clip, const AnimationTrack& track, const Data& keys) {
    std::vector<std::string> suffixes = PartsOf(track.property, track.steps[0].second);
    if (suffixes.empty()) {
      clip.tracks.push_back(track);
      return;
    }
    for (size_t part = 0; part < suffixes.size(); ++part) {
      AnimationTrack added = track;
      added.property += suffixes[part];
      for (size_t i = 0; i < track.steps.size(); ++i) {
        float value = PartOf(track.steps[i].second, part);
        if (suffixes.size() > 1) added.steps[i].second = Data(static_cast<double>(value));
        AddKey(added.curve, track.steps[i].first, value, keys[i]);
      }
      SmoothOut(added.curve);
      clip.tracks.push_back(std::move(added));
    }
  }

  static std::vector<std::string> PartsOf(std::string_view property, const Data& value) {
    if (value.IsNumber())
      return property == "scale" ? std::vector<std::string>{".x", ".y"} : std::vector<std::string>{""};
    if (value.IsText() && value.AsText().starts_with('#')) return {".r", ".g", ".b", ".a"};
    if (value.IsList() && value.Size() == 2) return {".x", ".y"};
    if (value.IsList() && value.Size() == 3) return {".x", ".y", ".z"};
    return {};
  }
  float PartOf(const Data& value, size_t part) {
    if (value.IsNumber()) return static_cast<float>(value.AsNumber());
    if (value.IsList() && part < value.Size() && value[part].IsNumber())
      return static_cast<float>(value[part].AsNumber());
    Color color;
    if (!value.IsText() || !Color::TryParse(value.AsText(), color))
      context_.Fail(value, "a value like that of the first key is wanted");
    const float parts[] = {color.r, color.g, color.b, color.a};
    return parts[part];
  }

  // Tangents that are yet to be found are not a number.
  void AddKey(Curve& curve, float time, float value, const Data& key) {
    Curve::Key added{time, value, NAN, NAN};
    if (key.Size() < 3 || curve.keys.empty()) {
      curve.keys.push_back(added);
      return;
    }
    Curve::Key& from = curve.keys.back();
    if (key[2].AsText() == "Step") {
      from.outTangent = added.inTangent = INFINITY;
      curve.keys.push_back(added);
      return;
    }
    Curve eased;
    ValueCodec<Curve>::Read(eased, key[2], context_);
    if (eased.keys.empty()) context_.Fail(key, "a curve needs keys");
    float fromTime = from.time, fromValue = from.value, width = time - fromTime, height = value - fromValue;
    from.outTangent = eased.keys.front().outTangent * height / width;
    for (size_t i = 1; i < eased.keys.size(); ++i) {
      const Curve::Key& at = eased.keys[i];
      curve.keys.push_back({fromTime + at.time * width, fromValue + at.value * height, at.inTangent * height / width,
                            at.outTangent * height / width});
    }
    curve.keys.back().time = time;
    curve.keys.back().value = value;
    curve.keys.back().outTangent = NAN;
  }

  // Flat at turning points and ends, so that nothing overshoots.
  static void SmoothOut(Curve& curve) {
    auto slope = [&](size_t i) {
      const Curve::Key &a = curve.keys[i], &b = curve.keys[i + 1];
      return (b.value - a.value) / (b.time - a.time);
    };
    for (size_t i = 0; i < curve.keys.size(); ++i) {
      Curve::Key& key = curve.keys[i];
      bool isInner = i > 0 && i + 1 < curve.keys.size();
      float before = isInner ? slope(i - 1) : 0, after = isInner ? slope(i) : 0;
      float tangent = before * after > 0 ? 2 * before * after / (before + after) : 0;
      if (std::isnan(key.inTangent)) key.inTangent = tangent;
      if (std::isnan(key.outTangent)) key.outTangent = tangent;
    }
  }

  void ReadLayer(const Data& states) {
    if (states.Members().empty()) context_.Fail(states, "a layer needs states");
    AnimatorLayer layer;
    for (auto& [name, state] : states.Members()) layer.states.emplace_back().name = name;
    for (size_t i = 0; i < layer.states.size(); ++i) ReadState(layer, i, states.Members()[i].second);
    made_.layers.push_back(std::move(layer));
  }

  void ReadState(AnimatorLayer& layer, size_t index, const Data& data) {
    StateEntry entry;
    ValueCodec<StateEntry>::Read(entry, data, context_);
    AnimatorState& state = layer.states[index];
    state.clip = FindClip(entry.clip.empty() ? state.name : entry.clip);
    if (state.clip < 0 && !entry.clip.empty()) context_.Fail(data, "there is no clip \"" + entry.clip + "\"");
    state.loop = entry.loop.value_or(state.clip >= 0 && made_.clips[static_cast<size_t>(state.clip)].loop);
    state.speed = ReadNumber(entry.speed, 1);
    state.offset = ReadNumber(entry.offset, 0);
    state.blend = entry.blend.value_or(blend_);

    AddTransitions(layer, layer.fromAny, state.name, entry.on, data);
    for (auto& [target, conditions] : Members(entry.next))
      AddTransitions(layer, state.transitions, target, conditions, data);
    if (!entry.then.empty()) AddTransitions(layer, state.transitions, entry.then, Data("end"), data);
  }

  int FindClip(std::string_view name) const {
    for (size_t i = 0; i < made_.clips.size(); ++i)
      if (made_.clips[i].name == name) return static_cast<int>(i);
    return -1;
  }

  AnimatorNumber ReadNumber(const Data& data, float otherwise) {
    if (data.IsText()) return {0, FindDeclared(data.AsText(), data)};
    if (!data.IsNull()) ValueCodec<float>::Read(otherwise, data, context_);
    return {otherwise, -1};
  }

  void AddTransitions(const AnimatorLayer& layer, std::vector<AnimatorTransition>& to, std::string_view target,
                      const Data& conditions, const Data& state) {
    if (conditions.IsNull()) return;
    auto found =
        std::find_if(layer.states.begin(), layer.states.end(), [&](auto& each) { return each.name == target; });
    if (found == layer.states.end()) context_.Fail(state, "there is no state \"" + std::string(target) + "\"");
    auto add = [&](const Data& text) {
      if (!text.IsText()) context_.Fail(text, "conditions are a text, or a list of texts");
      AnimatorTransition transition;
      transition.target = static_cast<int>(found - layer.states.begin());
      for (std::string_view rest = text.AsText(); !rest.empty();) {
        size_t comma = std::min(rest.find(','), rest.size());
        AddCondition(transition, Trimmed(rest.substr(0, comma)), text);
        rest.remove_prefix(std::min(comma + 1, rest.size()));
      }
      to.push_back(std::move(transition));
    };
    if (!conditions.IsList()) return add(conditions);
    for (auto& text : conditions.Items()) add(text);
  }

  void AddCondition(AnimatorTransition& transition, std::string_view text, const Data& at) {
    using Test = AnimatorTransition::Test;
    if (text == "end" || text.starts_with("end ")) {
      transition.exitTime = 1;
      if (text.size() > 4 && !ParseInto(Trimmed(text.substr(4)), transition.exitTime))
        context_.Fail(at, "\"end 0.5\" is wanted");
      return;
    }
    size_t sign = text.find_first_of("<>=");
    if (sign != std::string_view::npos) {
      AnimatorTransition::Condition condition;
      condition.parameter = FindDeclared(Trimmed(text.substr(0, sign)), at);
      condition.test = text[sign] == '<' ? Test::Below : text[sign] == '>' ? Test::Above : Test::Equals;
      if (!ParseInto(Trimmed(text.substr(sign + 1)), condition.value))
        context_.Fail(at, "a number to compare with is wanted");
      transition.conditions.push_back(condition);
      return;
    }
    bool isNot = text.starts_with('!');
    if (isNot) return transition.conditions.push_back({FindDeclared(text.substr(1), at), Test::IsNotSet, 0});
    int parameter = made_.FindParameter(text);
    if (parameter < 0) {
      parameter = static_cast<int>(made_.parameters.size());
      made_.parameters.push_back({std::string(text)});
    }
    transition.conditions.push_back({parameter, Test::IsSet, 0});
  }

  int FindDeclared(std::string_view name, const Data& at) {
    int parameter = made_.FindParameter(name);
    if (parameter < 0) context_.Fail(at, "\"" + std::string(name) + "\" must stand under \"parameters\"");
    return parameter;
  }

  AnimatorController& made_;
  ReadContext context_;
  float blend_ = 0;
};

std::unique_ptr<Asset> LoadController(const std::string& name) {
  std::string file = "animations/" + name + ".json";
  if (!Assets::FileExists(file)) return nullptr;
  return AnimatorController::Read(Data::Parse(Assets::ReadFile(file), file), file);
}

const bool isRegistered = (RegisterAssetLoader(typeid(AnimatorController), LoadController), true);

}  // namespace

std::unique_ptr<AnimatorController> AnimatorController::Read(const Data& data, const std::string& file) {
  auto made = std::make_unique<AnimatorController>();
  ControllerReader(*made, file).Read(data);
  return made;
}

int AnimatorController::FindParameter(std::string_view name) const {
  for (size_t i = 0; i < parameters.size(); ++i)
    if (parameters[i].name == name) return static_cast<int>(i);
  return -1;
}

}  // namespace lumo
