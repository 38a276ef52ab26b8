#include "app/adventure/temple.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "kit/statistics.h"
#include "proto/player.h"
#include "tables/player.h"

// A title that the player has gained. `data` is its player::Appearance, or a record with `configid` and
// `appearancetype`; after a battle `notes`, `leftName` and `rightName` lead to the statistics.
class UITempleReward : public UIBase {
    static constexpr int64_t TITLE = 3;
    const Statistics statistics{*_args["notes"].to<std::vector<battle::NoteItem>>(), _args["leftName"].toText(),
                                _args["rightName"].toText()};

    player::Appearance gained() const {
        const Value& data = _args["data"];
        if (data.holds<player::Appearance>()) return *data.to<player::Appearance>();
        return {.appearancetype = data["appearancetype"].toInt(), .configid = data["configid"].toInt()};
    }

    void onInit() override {
        const int64_t title = gained().appearancetype == TITLE ? gained().configid : 0;
        drawHonour(nodes, title);
        drawAttributes(nodes["ListView_att"], attributesOf(g_tab<TAB_RoleTitle>(title)->u_AddAttribute.pairs()));
        holdEffect(nodes["Panel_starup_effect"], REWARD_TITLE, "animation_1");
        nodes["Button_sure"].onTap([this] { closeUI(); });
        nodes["Button_data"].setVisible(bool(_args["notes"])).onTap([this] { openStatistics(statistics); });
        nodes["Button_go"].onTap([this, title] {
            close();
            openLooks(Looks::Titles, title);
        });
    }
};
SAMPLE(UITempleReward, {{"data", Value{{"configid", 201}, {"appearancetype", 3}}}})
SCREEN(UITempleReward)
