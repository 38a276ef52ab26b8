#include "app/campaign/extra_reward_panel.h"

#include "app/campaign/idle_widgets.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/rich_text.h"
#include "kit/stand.h"
#include "proto/chapter.h"
#include "tables/hero.h"
#include "tables/local_data.h"

static const RichLook outlined{.outline = {0x1F, 0x17, 0x35}, .bold = true};

static const TAB_LevelPrice& wordsFor(int64_t stage) {
    for (const TAB_LevelPrice& row : g_tabSrc<TAB_LevelPrice>())
        if (row.StoryGroup == stage) return row;
    return *g_tab<TAB_LevelPrice>(-1);
}

ExtraRewardPanel::ExtraRewardPanel(Node& layout) : _nodes(layout) {
    _nodes["Button_pro_get"].setDot(true, -4, -4).onTap([this] { getExtraReward(); });
    _nodes["Panel_level_reward"].onTap([this] { showMessage(); });
    if (g_is_ios_check) return;
    for (const char* panel : {"Panel_hero_reward", "Panel_get_item"}) _nodes[panel].onTap([this] { getExtraReward(); });
}

int64_t ExtraRewardPanel::cleared() const { return _compact ? ChapterCache->req_level : seenStage(); }
bool ExtraRewardPanel::reached() const { return cleared() >= _reward.stage; }

void ExtraRewardPanel::showIfAny() {
    draw();
    _nodes["Panel_level_reward"].setVisible(_reward.stage && seenStage() >= 1 && !_compact);
}

void ExtraRewardPanel::shrink() {
    _compact = true;
    showIfAny();
}

void ExtraRewardPanel::draw() {
    _reward = nextExtraReward();
    _nodes["Panel_get_item"].setVisible(_compact && _reward.stage && !g_is_ios_check);
    if (_reward.stage) {
        if (_compact)
            drawCompact();
        else
            drawFull();
    }
}

void ExtraRewardPanel::drawFull() {
    const auto item = g_tab<TAB_Item>(_reward.item);
    const TAB_LevelPrice& words = wordsFor(_reward.stage);
    _nodes["Text_reward_num"].setText(g_getStrById(1264 /*%s/%s*/, {cleared(), _reward.stage}));
    _nodes["LoadingBar_reward"].setPercent(std::min(percentOf(cleared(), _reward.stage), 100.));
    _nodes["Image_show_word"].setPicture({"ui_hookfunction_", words.Picture1, ".png"});
    setRich(_nodes["Text_reward_des"], fillSlots(words.s_Des1, {g_tab<TAB_Color>(item->Quality + 1)->s_Color}),
            outlined);
    drawFigure();
    _nodes["Button_pro_get"].setVisible(reached());
    _nodes["Panel_pro_reward"].setVisible(!reached());

    Node& bubble = _nodes["Panel_bubble"].setVisible(!reached());
    setRich(_nodes["Text_bubble"], fillSlots(words.s_Des2, {_reward.stage - cleared(), item->s_Name}));
    bubble.stopAll();
    bubble.after(1.5, [&bubble] { bubble.setVisible(false); });
}

void ExtraRewardPanel::drawFigure() {
    const auto item = g_tab<TAB_Item>(_reward.item);
    const bool hero = item->ItemType == IT_HERO_ITEM;
    Node &figure = _nodes["Panel_hero_effect"].setVisible(hero), &picture = _nodes["Image_item_show"].setVisible(!hero);
    if (hero) return void(standBody(figure, getHeroBaseInfo(item->HeroID, item->Star)->RoleShapesID, .18f));
    picture.setPicture(itemPicture(item->Icon));
    if (g_is_ios_check) g_showItemTips(picture, _reward.item);
}

void ExtraRewardPanel::drawCompact() {
    const bool hero = g_tab<TAB_Item>(_reward.item)->ItemType == IT_HERO_ITEM;
    showIcon(_nodes["Panel_hero"], hero ? itemIcon(_reward.item) : itemIcon(_reward.item, _reward.count));
    setRich(_nodes["Text_des"],
            reached() ? g_getStrById(3363 /*可以领取了*/)
                      : g_getStrById(3333 /*再通关%s关可领取*/, {_reward.stage - cleared()}),
            outlined);
    _nodes["Panel_item_effect"].clear();
    if (reached()) loopEffect(_nodes["Panel_item_effect"], ITEM_GLOW).setScale(.6f);
}

void ExtraRewardPanel::getExtraReward() const {
    if (g_is_ios_check && reached())
        g_submit(chapter::MSG_CHAPTER_EXTRAWARD_REQ{}, [](const chapter::MSG_CHAPTER_EXTRAWARD_RESP& answer) {
            if (!g_manager->find("UIHookFunction")) g_award(answer.award);  // else UIHookFunction shows the award
        });
    else
        g_openDlgWithName("UIHookPassReward");
}

void ExtraRewardPanel::showMessage() const {
    if (const auto item = g_tab<TAB_Item>(_reward.item); item->ItemType == IT_HERO_ITEM)
        showInHandbook(*item, DlgManager::_ui);
}
