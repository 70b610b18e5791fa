#include "framework/ui/audio/speech.h"

namespace lumo {

REGISTER_TYPE(Speech)

constexpr float kBreath = 0.15f;  // between two lines, where the second had to wait
constexpr float kNearlyOver = 0.05f;
constexpr float kHeardOut = 1;    // nothing is cut short that ends so soon
constexpr float kAnswerTime = 1;  // what is said so soon after a touch answers it
constexpr float kPatience = 2;

static bool IsQuestion(const std::string& kind) { return kind == "question" || kind == "instruction"; }
static float RestOf(const Voice& sound) { return sound.Length() - sound.Time(); }

Ref<Speech> Speech::Instance() {
  if (!_instance) _instance = SceneObject::Create("Speech")->Add<Speech>();
  return _instance;
}

void Speech::OnWake() { object->OutliveScene(); }

bool Speech::IsLine(const AudioClip& clip) {
  return !clip.kind.empty() && clip.kind != "effect" && clip.kind != "music";
}

bool Speech::IsSpeaking() { return _instance && !_instance->_lines.empty(); }

float Speech::SilentFor() { return IsSpeaking() ? 0 : static_cast<float>(Instance()->_now - _instance->_lastEnd); }

void Speech::Ask(const Ref<PooledVoice>& voice, float delay) { Instance()->Add(voice, delay); }

void Speech::Add(const Ref<PooledVoice>& voice, float delay) {
  Line line{.voice = voice,
            .sound = voice->source,
            .kind = voice->source->Clip()->kind,
            .due = _now + delay,
            .answersFinger = _now - _lastTouch < kAnswerTime};
  if (IsQuestion(line.kind)) {
    _question = line.sound->Clip()->name;
    DropWaitingQuestion();
  }
  auto later = std::ranges::find_if(_lines, [&](auto& other) { return other.due > line.due; });
  _lines.insert(later, std::move(line));
  LetSpeak();
}

float Speech::SecondsLeft(const PooledVoice& voice) {
  auto& lines = Instance()->_lines;
  auto mine = std::ranges::find(lines, &voice, [](auto& line) { return line.voice.Get(); });
  if (mine == lines.end()) return 0;
  float left = 0;
  for (auto line = lines.begin(); line != mine; ++line)
    if (!line->isDropped && !AreChorus(*line, *mine) && !Cuts(*mine, *line))
      left = line->EndAfter(left, _instance->_now);
  return mine->EndAfter(left, _instance->_now);
}

float Speech::Line::EndAfter(float seconds, double now) const {
  if (hasBegun) return std::max(seconds, RestOf(*sound));
  const float due = static_cast<float>(this->due - now);
  return (seconds > due ? seconds + kBreath : std::max(due, 0.0f)) + sound->Length();
}

bool Speech::AreChorus(const Line& one, const Line& other) {
  return one.kind == "greeting" && other.kind == "greeting";
}

bool Speech::Cuts(const Line& line, const Line& speaking) {
  return IsQuestion(speaking.kind) && !IsQuestion(line.kind) && line.kind != "correction" &&
         (line.kind == "praise" || line.answersFinger) && RestOf(*speaking.sound) > kHeardOut;
}

// It ends as a sound does that fades out: who waits for its end goes on.
void Speech::Drop(Line& line) {
  constexpr float fade = 0.1f;
  line.isDropped = true;
  line.voice->StopSound(fade);
}

// What was to be said after it belongs to it: "Find the number" - "seven".
void Speech::DropWaitingQuestion() {
  auto waits = [this](auto& line) { return !line.hasBegun && line.due <= _now; };
  auto old = std::ranges::find_if(_lines, [&](auto& line) { return waits(line) && IsQuestion(line.kind); });
  for (; old != _lines.end(); ++old)
    if (waits(*old)) Drop(*old);
}

void Speech::OnUpdate() {
  _now += Time::UnscaledDelta();
  if (!Input::Touches().empty()) _lastTouch = _now;
  std::erase_if(_lines, [this](auto& line) {
    const bool isOver = !line.voice || line.voice->source != line.sound || !line.sound->IsPlaying();
    if (isOver && line.hasBegun) _lastEnd = _now;
    return isOver;
  });
  LetSpeak();
}

void Speech::LetSpeak() {
  for (size_t i = 0; i < _lines.size(); ++i) {
    Line& line = _lines[i];
    if (line.hasBegun || line.isDropped) continue;
    line.sound->SetDelay(1);  // until it may begin
    if (line.due > _now || !MayBegin(i)) continue;
    line.hasBegun = true;
    line.sound->SetDelay(0);
    line.voice->playTime = line.sound->Length() + 0.5f;
  }
}

bool Speech::MayBegin(size_t index) {
  Line& line = _lines[index];
  if (line.due < _lastEnd && _now < _lastEnd + kBreath) return false;
  const bool isOnTime = _now - line.due < kNearlyOver;
  std::vector<Line*> cut;
  for (size_t i = 0; i < _lines.size(); ++i) {
    Line& other = _lines[i];
    if (i == index || other.isDropped || AreChorus(line, other)) continue;
    if (!other.hasBegun && (i > index || other.due > _now)) continue;
    if (isOnTime && other.hasBegun && RestOf(*other.sound) < kNearlyOver) continue;
    if (other.hasBegun && Cuts(line, other)) {
      cut.push_back(&other);
      continue;
    }
    const bool isPointless = line.kind == "correction" && IsQuestion(other.kind);
    const bool isStale = _now - line.due > kPatience && !IsQuestion(line.kind) && index + 1 < _lines.size();
    if (isPointless || isStale) Drop(line);
    return false;
  }
  for (Line* other : cut) Drop(*other);
  return true;
}

}  // namespace lumo
