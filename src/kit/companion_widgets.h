#pragma once
#include "cache/HeartenCache.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "tables/skill.h"

// What the screens of the support companions share.
inline Value companionValue(const Companion& one) { return std::make_shared<Companion>(one); }
Words companionPicture(std::string_view kind, int64_t configid);  // "head_" gives support_head_N.png
const TAB_Skill& companionSkill(int64_t configid, int64_t level);
void drawBonus(Node& list, const Bonus&);

void drawCompanionCard(Node& card, const Companion&, bool owned = true);
void standCompanion(Node& holder, int64_t configid);      // replaces the content of `holder`
void drawCompanionStage(Node& layout, int64_t configid);  // its name, its scene and its figure
void openCompanionPreview(int64_t configid, int z = 0);

// When a companion says a voice line: the values of `SceneType`.
enum class Occasion : uint8_t { Greeting = 1, Level, Skill, Favour, Gift, Joined };
// Plays a random voice line for this occasion and returns its row. If there are several, it avoids the row `last`. For
// `Joined` it always plays the first one.
const TAB_HeartenVoice& speak(int64_t configid, Occasion, int64_t last = -1);

Value sampleCompanion();
