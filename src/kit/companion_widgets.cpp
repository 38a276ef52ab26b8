#include "kit/companion_widgets.h"

#include <random>

#include "frame/audio_utils.h"
#include "kit/amount.h"
#include "kit/effect.h"
#include "platform/clips/clip_model.h"
#include "tables/local_data.h"

Words companionPicture(std::string_view kind, int64_t configid) {
    return {"res/icon/Support/support_", kind, g_tab<TAB_Hearten>(configid)->Icon, ".png"};
}

const TAB_Skill& companionSkill(int64_t configid, int64_t level) {
    return *skillAtLevel(g_tab<TAB_Hearten>(configid)->Skill, level);
}

void drawBonus(Node& list, const Bonus& bonus) { drawAttributes(list, total(attributesOf(bonus))); }

void drawCompanionCard(Node& card, const Companion& one, bool owned) {
    const int64_t id = one.configid;
    card["Image_character"].setPicture(companionPicture(owned ? "light_" : "", id)).setGrey(!owned);
    card["Image_stay"].setPicture(companionPicture(owned ? "residual_" : "residual_mask_", id)).setGrey(!owned);
    card["Image_nature"].setPicture(companionPicture("type_", id));
    card["Text_name"].setText(g_tab<TAB_Hearten>(id)->s_Name).setPicture(companionPicture("nameshow_", id));
    card["Text_nature"].setText(companionSkill(id, one.skilllv).s_Name);
    card["Text_date_lv"].setText(levelText(one.lv));
    card["Text_gift_lv"].setText(levelText(one.sealcount));
    card["Text_skill_lv"].setText(levelText(one.skilllv));
    card["Text_favour_lv"].setText(levelText(one.refinelv));
}

void standCompanion(Node& holder, int64_t configid) {
    holder.clear();
    const auto row = g_tab<TAB_Hearten>(configid);
    if (ClipModel::own(ClipKind::Interface, std::to_string(row->EffcetId))) {
        loopEffect(holder, row->EffcetId).setScale(.6f).setPosition(holder.arrangement().width / 2, 0);
    } else {  // without its file, the effect would be only a light
        Node& portrait = holder.add(std::make_unique<Node>(Node::Kind::Image));
        portrait.setFill().setPicture(companionPicture("show_", configid));
    }
}

void drawCompanionStage(Node& layout, int64_t configid) {
    const auto row = g_tab<TAB_Hearten>(configid);
    layout["Text_name"].setText(row->s_Name).setPicture(companionPicture("name_", configid));
    layout["Image_big_bg"].setPicture({"res/images/support_main_", row->Icon, ".png"});
    standCompanion(layout["Panel_beauty"], configid);
}

void openCompanionPreview(int64_t configid, int z) {
    const Value args{{"support", companionValue({.configid = configid})}, {"look", true}};
    g_openDlgWithName("UISupportMain", DlgManager::_ui, args, z);
}

const TAB_HeartenVoice& speak(int64_t configid, Occasion occasion, int64_t last) {
    static std::minstd_rand random(std::random_device{}());
    auto lines = g_tabSrc<TAB_HeartenVoice>(
        [=](const TAB_HeartenVoice& row) { return row.HeartenID == configid && row.SceneType == int64_t(occasion); });
    if (lines.empty()) return orEmpty<TAB_HeartenVoice>(nullptr);
    const auto isLast = [last](const TAB_HeartenVoice* row) { return row->id == last; };
    if (lines.size() > 1) lines.erase(std::remove_if(lines.begin(), lines.end(), isLast), lines.end());
    const TAB_HeartenVoice& line = *lines[occasion == Occasion::Joined ? 0 : random() % lines.size()];
    AudioUtils::stopEffect();
    AudioUtils::playEffect(line.s_VoiceId, true);
    return line;
}

Value sampleCompanion() {
    return companionValue(
        {.configid = FIRST_COMPANION, .exp = 210, .lv = 14, .skilllv = 2, .refinelv = 8, .sealcount = 40});
}
