#include <cmath>

#include "app/supreme/tiers.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/players.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"
#include "tables/competition.h"

using namespace topcompetition;

// The red packets of the finals' best on a carousel, and who has opened them.
class UISupremeRedBag : public UIBase {
    enum Page { Grab = 1, Records };
    static constexpr size_t SLOTS = 3, FRONT = 2;
    static constexpr float SWIPE = 8;

    const SupremeFinals& finals = TopCompetitionCache->final;
    Tabs tabs{nodes, [this](int64_t page) { enter(page); }};
    size_t turned = 0;
    int turning = 0;                   // 1: the next packet comes to the front, -1: the one before
    std::vector<item::Award> grabbed;  // shown when the packet has opened

    void onInit() override {
        for (size_t slot = 1; slot <= SLOTS; slot++)
            nodes[{"Image_redbag_", slot}].onTouch([this, slot](const Touch& touch) { follow(slot, touch); });
        drawOn<MSG_TOPCOMPETITION_FINAL_REWARD_LIST_RESP, MSG_TOPCOMPETITION_FINAL_REWARD_INFO_RESP>();
        tabs.select(Grab);
    }

    void enter(int64_t page) {
        if (page == Grab) send(MSG_TOPCOMPETITION_FINAL_REWARD_LIST_REQ{});
        drawUI();
    }

    const Packet* packetIn(size_t slot) const {
        const size_t count = finals.awdlist.size();
        const bool used = count == 1 ? slot == FRONT : slot <= count;
        return used ? &finals.awdlist[(slot - 1 + turned) % count] : nullptr;
    }

    void follow(size_t slot, const Touch& touch) {
        const float way = touch.at.x - touch.started.x;
        if (touch.phase != Touch::Ended || turning) return;
        if (std::abs(way) >= SWIPE)
            turn(way < 0 ? 1 : -1);
        else if (slot != FRONT)
            turn(slot > FRONT ? 1 : -1);
        else if (const Packet* packet = packetIn(slot))
            grab(packet->rewardid);
    }

    void turn(int way) {
        if (finals.awdlist.size() < 2) return;
        turning = way;
        play(way > 0 ? "zuo_action" : "you_action");
    }

    void onEvent(const std::string& event) override {
        if (event == "end") turning = 0;
        if (event != "change") return;
        turned += turning > 0 ? 1 : finals.awdlist.size() - 1;
        drawUI();
    }

    void grab(int64_t rewardid) {
        constexpr int64_t OPENING = 52;
        if (finals.grabbed(rewardid)) return g_showTipsById(3121 /*已经抢过了*/);
        submit(MSG_TOPCOMPETITION_FINAL_REWARD_REQ{.rewardid = rewardid},
               [this](const MSG_TOPCOMPETITION_FINAL_REWARD_RESP& answer) {
                   grabbed.insert(grabbed.end(), answer.award.begin(), answer.award.end());
                   playEffect(nodes["Panel_open_effect"], OPENING, "animation", [this] { showGrabbed(); });
               },
               {.alone = true});
    }

    void showGrabbed() { g_award(std::exchange(grabbed, {})); }
    void onExit() override { showGrabbed(); }

    void drawUI() override {
        const bool grabbing = tabs.page() == Grab;
        nodes["Panel_grab"].setVisible(grabbing);
        nodes["ListView_record"].setVisible(!grabbing);
        if (grabbing)
            drawPackets();
        else
            drawRecords();
    }

    void drawPackets() {
        nodes["Text_no_bag"].setVisible(finals.awdlist.empty());
        for (size_t slot = 1; slot <= SLOTS; slot++) {
            const Packet* const packet = packetIn(slot);
            Node& shown = nodes[{"Image_redbag_", slot}].setVisible(packet != nullptr);
            if (!packet) continue;
            const std::string place = g_getStrById(3124 /*冠军*/ + within(packet->rank, 1, 3) - 1);
            setRich(shown["Text_des"], g_getStrById(3122 /*%s在第%s赛季荣获%s，送上红…*/,
                                                    {plainText(packet->playername), packet->season, place}));
            shown["Image_after_get"].setVisible(finals.grabbed(packet->rewardid));
        }
    }

    void drawRecords() {
        std::vector<PacketMember> all;
        for (const auto& [packet, members] : finals.awdmambers) all.insert(all.end(), members.begin(), members.end());
        std::stable_sort(all.begin(), all.end(), g_sort_table_max(&PacketMember::createtime));
        nodes["ListView_record"].fill(all, [](Node& row, const PacketMember& member) {
            const std::vector<item::Award> gifts = rewardsOfPairs(g_tab<TAB_StageFinReward>(member.configid)->u_Reward);
            const item::Award got = gifts.empty() ? item::Award{} : gifts[0];
            drawPlayer(row, readPlayer(member));
            setRich(row["Text_who"], g_getStrById(2952 /*%s抢到了红包*/, {plainText(member.playername)}));
            row["Text_time"].setText(momentText(member.createtime));
            row["Image_icon"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(got.configid)->Icon, ".png"});
            row["Text_num"].setText(got.count);
        });
    }
};
SCREEN(UISupremeRedBag)
