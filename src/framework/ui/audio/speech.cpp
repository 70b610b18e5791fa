#include "framework/ui/audio/speech.h"

#include "framework/ui/audio/manager_sounds.h"

namespace lumo {

REGISTER_TYPE(Speech)

constexpr float kBreath = 0.15f;  // between two lines, where the second had to wait
constexpr float kFade = 0.1f;     // of what is cut short
constexpr float kNearlyOver = 0.05f;
constexpr float kHeardOut = 1;    // nothing is cut short that ends so soon
constexpr float kAnswerTime = 1;  // what is said so soon after a touch answers it
constexpr float kPatience = 1.5f;
constexpr const char* kRightAnswer = "the right answer";

static bool IsQuestion(const std::string& kind) { return kind == "question" || kind == "instruction"; }
static bool CanWait(const std::string& kind) { return kind == "remark" || kind == "closing"; }
static float RestOf(const Voice& sound) { return sound.Length() - sound.Time(); }
static std::string InSeconds(double seconds) {
  char text[32];
  std::snprintf(text, sizeof text, "%.2f s", seconds);
  return text;
}

Ref<Speech> Speech::Instance() {
  if (!_instance) _instance = SceneObject::Create("Speech")->Add<Speech>();
  return _instance;
}

void Speech::OnWake() { object->OutliveScene(); }

bool Speech::IsLine(const AudioClip& clip) {
  return !clip.kind.empty() && clip.kind != "effect" && clip.kind != "music";
}

bool Speech::IsSpeaking() { return _instance && !_instance->_lines.empty(); }

bool Speech::IsAsking() {
  return _instance && (_instance->_questionHeard > _instance->_lastMistake ||
                       std::ranges::any_of(_instance->_lines, [](auto& line) { return IsQuestion(line.kind); }));
}

bool Speech::IsQuestionCut() { return Instance()->_isQuestionCut && _instance->_questionTime >= _instance->_lastRight; }

bool Speech::AskAgain(const std::string& question) {
  return MayAskAgain(question) && ManagerSounds::PlayEffect(question);
}

bool Speech::MayAskAgain(const std::string& question) {
  constexpr float silence = 3;  // a child that taps to be helped isn't told again and again
  constexpr float fresh = 10;   // so soon after the question the hand alone helps
  if (question.empty() || SilentFor() <= silence) return false;
  if (question == LastQuestion() && SinceQuestion() <= fresh) return false;
  return IsTimeToRemind();
}

bool Speech::IsTimeToRemind() {
  constexpr int most = 3;
  constexpr std::array<float, most> patience{0, 24, 48};  // seconds after the last one; the first comes when it is due
  Speech& speech = *Instance();
  if (speech._reminders == most) return false;
  if (speech._now - speech._lastReminder < patience.at(speech._reminders)) return false;
  speech._lastReminder = speech._now;
  ++speech._reminders;
  return true;
}

bool Speech::IsNobodyThere() {
  constexpr float patience = 180;
  return Instance()->_now - _instance->_lastBusy > patience;
}

float Speech::SilentFor() { return IsSpeaking() ? 0 : static_cast<float>(Instance()->_now - _instance->_lastEnd); }

float Speech::SinceQuestion() { return static_cast<float>(Instance()->_now - _instance->_questionTime); }

Routine Speech::Silence() {
  if (IsSpeaking()) co_await Until([] { return !IsSpeaking(); });
}

// ---- what is asked for

void Speech::Ask(const Ref<PooledVoice>& voice, float delay) { Instance()->Add(voice, delay); }

void Speech::Add(const Ref<PooledVoice>& voice, float delay) {
  NoteTouches();
  ForgetWhatIsOver();
  const Ref<AudioClip> clip = voice->source->Clip();
  Line line{.voice = voice,
            .sound = voice->source,
            .name = clip->name.substr(clip->name.rfind('/') + 1),  // in other languages "voice/de/fx_tx_great"
            .kind = clip->kind,
            .due = _now + delay,
            .answersFinger = _now - _lastTouch < kAnswerTime};
  line.sound->SetDelay(1);  // until it may begin
  Tell(line, "asked for");
  if (IsQuestion(line.kind)) {
    _question = line.name;
    _questionTime = line.due;
    _isQuestionCut = false;
  }
  if (line.kind == "praise") DropMistakes();
  if (IsQuestion(line.kind) || line.kind == "praise") DropWaitingQuestion(line.name, line.kind == "praise");
  if (const std::string owed = NameOwed(); line.kind == "praise" && !owed.empty()) Drop(line, owed);
  auto next = std::ranges::find_if(_lines, [&](auto& other) { return !other.hasBegun && GoesFirst(line, other); });
  _lines.insert(next, std::move(line));
}

// That waits since an earlier frame for praise to end, or draws breath after it.
std::string Speech::NameOwed() const {
  auto isPraise = [](auto& line) { return line.kind == "praise" && !line.IsLeaving(); };
  auto isOwed = [&](auto& line) {
    return !line.hasBegun && !isPraise(line) && !IsQuestion(line.kind) && line.due < _now && !line.IsLeaving();
  };
  const auto owed = std::ranges::find_if(_lines, isOwed);
  if (owed == _lines.end()) return "";
  return owed->followsPraise || std::ranges::any_of(_lines, isPraise) ? owed->name : "";
}

bool Speech::GoesFirst(const Line& line, const Line& waiting) const {
  return waiting.due > line.due || (line.kind == "praise" && waiting.kind != "praise") || Cuts(line, waiting);
}

// A question that came after the touch is none that the child has answered: "Find the number" - "seven".
bool Speech::Cuts(const Line& line, const Line& speaking) const {
  return IsQuestion(speaking.kind) && !IsQuestion(line.kind) && line.kind != "correction" &&
         (line.kind == "praise" || (line.answersFinger && speaking.due < _lastTouch)) &&
         RestOf(*speaking.sound) > kHeardOut;
}

bool Speech::AreChorus(const Line& one, const Line& other) {
  return one.kind == "greeting" && other.kind == "greeting";
}

std::vector<Speech::Line>::iterator Speech::LineOf(const PooledVoice& voice) {
  return std::ranges::find_if(_lines, [&](auto& line) { return line.voice.Get() == &voice && !line.IsOver(); });
}

bool Speech::Says(const PooledVoice& voice) {
  const Ref<Speech> speech = Instance();
  auto line = speech->LineOf(voice);
  return line != speech->_lines.end() && !line->IsLeaving();
}

float Speech::SecondsLeft(const PooledVoice& voice) {
  const Ref<Speech> speech = Instance();
  auto mine = speech->LineOf(voice);
  if (mine == speech->_lines.end()) return 0;
  float left = 0;
  for (auto line = speech->_lines.begin(); line != mine; ++line)
    if (!line->IsLeaving() && !AreChorus(*line, *mine) && !speech->Cuts(*mine, *line))
      left = line->EndAfter(left, speech->_now);
  return mine->EndAfter(left, speech->_now);
}

float Speech::Line::EndAfter(float seconds, double now) const {
  if (hasBegun) return std::max(seconds, RestOf(*sound));
  const float due = static_cast<float>(this->due - now);
  return (seconds > due ? seconds + kBreath : std::max(due, 0.0f)) + sound->Length();
}

// ---- what is dropped

// The voice may play something else by now.
bool Speech::Line::IsOver() const { return !voice || voice->source != sound || !sound->IsPlaying(); }
bool Speech::Line::IsLeaving() const { return voice->actionType == AUDIO_ACTION_TYPE::FADE_OUT; }

void Speech::ForgetWhatIsOver() {
  std::erase_if(_lines, [this](auto& line) {
    if (!line.IsOver()) return false;
    if (line.hasBegun) _lastEnd = _now;
    if (line.hasBegun && IsQuestion(line.kind) && RestOf(*line.sound) <= kNearlyOver) _questionHeard = _now;
    if (!line.isDropped && RestOf(*line.sound) > kNearlyOver)
      Tell(line, line.hasBegun ? "broken off after " + InSeconds(line.sound->Time()) : "taken back");
    return true;
  });
}

// It ends as a sound does that fades out: who waits for its end goes on.
void Speech::Drop(Line& line, const std::string& why) {
  if (line.IsOver()) return;  // it was stopped in this frame, and its voice may play something else by now
  if (!std::exchange(line.isDropped, true)) Tell(line, (line.hasBegun ? "cut short by " : "dropped for ") + why);
  line.voice->StopSound(kFade);
}

// For a newer one, or when the child has answered it. What was to be said after it belongs to it: "Find the number" -
// "seven".
void Speech::DropWaitingQuestion(const std::string& why, bool isAnswered) {
  auto isOutdated = [&](auto& line) {
    return !line.hasBegun && (isAnswered ? line.due < _lastTouch : line.due <= _now);
  };
  auto old = std::ranges::find_if(_lines, [&](auto& line) { return isOutdated(line) && IsQuestion(line.kind); });
  for (; old != _lines.end(); ++old)
    if (isOutdated(*old)) Drop(*old, why);
}

void Speech::DropNames() {
  for (Line& line : Instance()->_lines)
    if (line.kind == "name" && !line.hasBegun) _instance->Drop(line, "what is in the hand now");
}

void Speech::CutQuestion() {
  for (Line& line : Instance()->_lines)
    if (IsQuestion(line.kind) && RestOf(*line.sound) > kHeardOut) _instance->Drop(line, kRightAnswer);
}

// Praise that still waits would now be for what is wrong.
void Speech::NoteMistake() {
  Speech& speech = *Instance();
  speech._lastMistake = speech._now;
  speech._isLastWrong = true;
  for (Line& line : speech._lines)
    if (line.kind == "praise" && !line.hasBegun) speech.Drop(line, "a mistake");
}

void Speech::ForgetMistakes() {
  Instance()->DropMistakes();
  _instance->NoteTouches();
  _instance->DropWaitingQuestion(kRightAnswer, true);
}

void Speech::DropMistakes() {
  // Two fingers may be wrong and right at once: what is said after the praise is about what is right.
  const double wrongNames = std::exchange(_isLastWrong, false) ? _lastMistake : -1;
  _lastRight = _now;
  for (Line& line : _lines) {
    const bool isHeardOut = line.hasBegun && (line.kind == "name" || RestOf(*line.sound) < kHeardOut);
    if (!isHeardOut && (line.kind == "correction" || (line.kind == "name" && line.due == wrongNames)))
      Drop(line, kRightAnswer);
  }
}

// ---- who speaks

void Speech::NoteTouches() {
  for (const Touch& touch : Input::Touches()) {
    const bool hasBegun = touch.phase == TouchPhase::Began;
    if (hasBegun || touch.phase == TouchPhase::Ended) _lastTouch = _now;
    if (hasBegun) _answer.clear();
  }
  if (!Input::IsChildBusy()) return;
  _reminders = 0;
  _lastBusy = _now;
}

void Speech::OnUpdate() {
  _now += Time::UnscaledDelta();
  NoteTouches();
  ForgetWhatIsOver();
}

// When all that this frame asks for is known.
void Speech::OnLateUpdate() {
  ForgetWhatIsOver();
  for (size_t i = 0; i < _lines.size(); ++i) {
    Line& line = _lines[i];
    if (line.hasBegun) continue;
    line.sound->SetDelay(1);
    if (!line.IsLeaving() && line.due <= _now && MayBegin(i)) Begin(line);
  }
}

bool Speech::HasJustBeenSaid(const Line& line) const {
  constexpr float atOnce = 0.6f, lingers = 1;
  const double silence = _now - _lastEnd;
  return line.kind == "praise" ? _hasPraised && silence < lingers : line.name == _answer && silence < atOnce;
}

bool Speech::MayBegin(size_t index) {
  Line& line = _lines[index];
  if (line.due < _lastEnd && _now < _lastEnd + kBreath) return false;
  if (HasJustBeenSaid(line)) {
    Drop(line, "what has just been said");
    return false;
  }
  const bool isOnTime = _now - line.due < kNearlyOver;
  for (size_t i = 0; i < _lines.size(); ++i) {
    const Line& other = _lines[i];
    if (i == index || other.IsLeaving() || AreChorus(line, other)) continue;
    if (other.hasBegun ? Cuts(line, other) || (isOnTime && RestOf(*other.sound) < kNearlyOver)
                       : i > index || other.due > _now)
      continue;
    if (std::exchange(line.waitsFor, other.name) != other.name) Tell(line, "waits for " + other.name);
    line.followsPraise = other.kind == "praise";
    const bool isStale = _now - line.due > kPatience && !IsQuestion(line.kind) && line.kind != "closing" &&
                         line.kind != "correction" && other.kind != "praise" && other.kind != "closing" &&
                         index + 1 < _lines.size() && !CanWait(_lines[index + 1].kind);
    if (isStale) Drop(line, _lines[index + 1].name);
    return false;
  }
  return true;
}

void Speech::Begin(Line& line) {
  float pause = 0;
  for (Line& other : _lines) {
    if (!other.hasBegun || AreChorus(line, other) || RestOf(*other.sound) < kNearlyOver) continue;
    if (IsQuestion(other.kind) && !other.isDropped) _isQuestionCut = line.kind == "name";
    Drop(other, line.name);
    pause = kFade;
  }
  line.hasBegun = true;
  _answer = line.kind == "name" && line.answersFinger ? line.name : "";
  _hasPraised = line.kind == "praise";
  line.sound->SetDelay(pause);
  line.voice->playTime = pause + line.sound->Length() + 0.5f;
  Tell(line, "begins, for " + InSeconds(line.sound->Length()));
}

void Speech::Tell(const Line& line, const std::string& what) const {
  Log::Info(InSeconds(_now) + " " + line.name + " (" + line.kind + ") " + what);
}

}  // namespace lumo
