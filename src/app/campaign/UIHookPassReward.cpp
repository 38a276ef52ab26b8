#include "app/campaign/idle_widgets.h"
#include "cache/ChapterCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/goals.h"
#include "kit/icon.h"
#include "proto/chapter.h"
#include "tables/hero.h"
#include "tables/local_data.h"

// The extra rewards of the campaign along a track, five a page. UIHookFunction shows what a claim has given.
class UIHookPassReward : public UIBase {
    static constexpr int SLOTS = 5;

    void onInit() override {
        nodes["Button_get"].onTap([this] { submit(chapter::MSG_CHAPTER_EXTRAWARD_REQ{}); });
        drawOn<chapter::MSG_CHAPTER_EXTRAWARD_RESP, player::MSG_PLAYER_UPDATE_RESP>();
        follow(nodes["LoadingBar_1"], seenStage, [this](int64_t) { drawUI(); });
    }

    static int64_t checkpoint(int number) { return g_tab<TAB_LevelPrice>(number)->StoryGroup; }

    void drawUI() override {
        const int offset = checkpoint(SLOTS) > g_player.exta_award_levelid ? 0 : SLOTS;
        const int64_t start = checkpoint(offset);
        std::vector<int64_t> needs;
        bool claimable = false;
        for (int slot = 1; slot <= SLOTS; slot++) {
            const int64_t stage = checkpoint(offset + slot);
            needs.push_back(stage - start);
            claimable |= isWaiting(stage);
            drawSlot(slot, extraRewardOf(stage));
        }
        nodes["LoadingBar_1"].setPercent(barPercent(seenStage() - start, needs, {10, 30, 50, 75, 100}));
        nodes["Button_get"].setGrey(!claimable);
        drawHeadline(offset ? 2 : 1, extraRewardOf(checkpoint(offset + SLOTS)));
    }

    static bool isWaiting(int64_t stage) { return seenStage() >= stage && g_player.exta_award_levelid < stage; }

    void drawHeadline(int page, const ExtraReward& last) {
        const auto item = g_tab<TAB_Item>(last.item);
        nodes["Image_hero"].setPicture(
            {"res/icon/HeroMvp/heromvp_", getHeroBaseInfo(item->HeroID, item->Star)->Icon, ".png"});
        nodes["Image_title"].setPicture({"passreward_", page, ".png"});
        nodes["Text_goal"].setText(g_getStrById(758 /*通关第%s关*/, {last.stage}));
        nodes["Text_hero_name"].setText(item->s_Name);
    }

    void drawSlot(int number, const ExtraReward& reward) {
        const bool claimed = g_player.exta_award_levelid >= reward.stage;
        nodes[{"Text_pass_", number}].setText(g_getStrById(614 /*第%s关*/, {reward.stage}));
        nodes[{"Image_got_", number}].setVisible(claimed);
        nodes[{"Image_light_", number}].setVisible(seenStage() >= reward.stage);
        Node& slot = nodes[{"Panel_item_", number}];
        showIcon(slot["Panel_icon"], itemIcon(reward.item, reward.count));
        slot["Panel_effect"].clear();
        if (isWaiting(reward.stage)) loopEffect(slot["Panel_effect"], CLAIM_GLOW).setScale(.8f);

        const auto item = g_tab<TAB_Item>(reward.item);
        if (item->ItemType != IT_HERO_ITEM) return g_showItemTips(slot, reward.item);
        slot.onTap([item] { showInHandbook(*item, DlgManager::_tips); });
    }
};
SCREEN(UIHookPassReward)
