#include "app/arena/variant.h"
#include "frame/frame.h"
#include "kit/bets.h"

// Bets on the offered match of a champion tournament. Opened with the side (1 the attacker) and the `_type`.
class UIArenaHighGuessCost : public StakePopup {
    const bool attacker = _args[0].toInt() == 1;
    const Variant variant{_args[1]};
    const Bet& bet = variant.state.guessed;
    const PlayerCard backed = (attacker ? bet.match.atk : bet.match.def).who;

    void onInit() override {
        StakePopup::onInit();
        drawOn<arena::MSG_ARENA_CHAMP_GUESS_UPDATE_RESP, zone::MSG_ZONE_CHAMP_GUESS_UPDATE_RESP>();
        closeOn<arena::MSG_ARENA_CHAMP_STAGE_RESP>(!variant.cross);
        closeOn<zone::MSG_ZONE_CHAMP_STAGE_RESP>(variant.cross);
    }

    template <class Stage>
    void closeOn(bool own) {
        if (own) on([this](const Stage&) { close(); });
    }

    Terms terms() const override {
        return {backed.name, attacker ? bet.atkOdds : bet.defOdds, variant.coin, variant.state.coins()};
    }

    void place(int64_t stake) override {
        const auto taken = [&state = variant.state, id = backed.id, done = bound([this] { placed(); })] {
            state.betPlaced(id);
            done();
            if (UIBase* tournament = g_manager->find("UIArenaHigh")) tournament->drawUI();
        };
        if (variant.cross)
            g_submit(zone::MSG_ZONE_CHAMP_GUESS_REQ{.actorid = backed.zoneId, .num = stake}, taken,
                     {.alone = true, .costs = true});
        else
            g_submit(arena::MSG_ARENA_CHAMP_GUESS_REQ{.playerid = backed.id, .num = stake}, taken,
                     {.alone = true, .costs = true});
    }
};
SAMPLE(UIArenaHighGuessCost, Value::list({1}))
SCREEN(UIArenaHighGuessCost)
