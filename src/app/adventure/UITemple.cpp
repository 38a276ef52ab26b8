#include "app/adventure/temple.h"
#include "cache/AdventureCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "tables/adventure.h"
#include "tables/player.h"

using namespace temple;

// The hall of heroes: six seats, each with a title for whoever holds it.
class UITemple : public UIBase {
    int64_t arenarank = 0, faildtime = 0;

    void onInit() override {
        AdventureCache->markArenaTierSeen();
        nodes["Button_instr"].onTap([] { g_openRule(16 /*勇者圣殿*/); });
        loopEffect(nodes["Panel_effect_show"], 116);
        drawTitles();
        on([this](const MSG_TEMPLE_OPEN_RESP& answer) {
            arenarank = answer.arenarank;
            faildtime = answer.faildtime;
            drawUI();
        });
        on([this](const MSG_TEMPLE_BOSSINFO_RESP& answer) {
            for (Seat& seat : AdventureCache->bosslist)
                if (seat.pos == answer.pos) seat = answer.bossdata;
            drawUI();
        });
        on([this](const MSG_TEMPLE_CHALLENGE_RESP&) { submit(MSG_TEMPLE_OPEN_REQ{}); });
        submit(MSG_TEMPLE_OPEN_REQ{});
    }

    void drawTitles() {
        std::set<int64_t> listed;
        const auto seats =
            g_tabSrc<TAB_Temple>([&](const TAB_Temple& row) { return listed.insert(row.GetTitle).second; });
        nodes["ListView_16"].fill(seats, [](Node& line, const TAB_Temple* seat) {
            setRich(line["Text_164"], g_getStrById(701 /*%s：道场排名达到第%s名可挑…*/,
                                                   {g_tab<TAB_RoleTitle>(seat->GetTitle)->s_Name, seat->NeedArena}));
        });
    }

    void drawUI() override {
        for (const Seat& seat : AdventureCache->bosslist)
            if (Node* place = nodes.find(Words{"Panel_hero_", seat.pos}.text)) drawSeat(*place, seat);
    }

    void drawSeat(Node& place, const Seat& seat) {
        constexpr Color OWN{27, 244, 54}, HELD{247, 220, 65}, FREE{242, 242, 242};
        if (place.children.empty()) place.add(nodes["Panel_seat"].clone());
        drawHonour(place, g_tab<TAB_Temple>(seat.pos)->GetTitle);
        place["Text_hero_lv"]
            .setText(seatName(seat))
            .setColor(!seat.info.id                 ? FREE
                      : seat.info.id == g_player.id ? OWN
                                                    : HELD);
        standOnSeat(place["Panel_hero_hold"], seat, .4f);
        place.onTap([this, seat] {
            g_openDlgWithName(
                "UITempleBoss", DlgManager::_ui,
                {{"boss", std::make_shared<Seat>(seat)}, {"arenarank", arenarank}, {"faildtime", faildtime}});
        });
    }
};
SCREEN(UITemple)
