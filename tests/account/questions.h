#pragma once

namespace lumo {

inline constexpr const char* kSurveyQuestions = R"([
  {"ID": "who", "Text": "Who plays the games with your child most often?", "Type": "radio", "Required": true,
   "Answers": [{"id": "m", "text": "Mother"}, {"id": "f", "text": "Father"}, {"id": "g", "text": "Grandparents"},
               {"id": "n", "text": "Nobody, our child plays alone most of the time"}]},
  {"id": "new", "type": "hologram"},
  {"id": "likes", "text": "What does it like?", "type": "checkbox", "required": true,
   "answers": [{"id": "p", "text": "Pets"}, {"id": "c", "text": "Colours"}]},
  {"id": "huge", "type": "range", "Range": {"from": "0", "to": "2000000000"}},
  {"id": "words", "text": "What is missing?", "type": "text", "required": true},
  {"id": "mark", "text": "Would you recommend us?", "type": "range", "Range": {"from": "0", "to": 10}}])";

}  // namespace lumo
