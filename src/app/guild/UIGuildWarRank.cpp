#include "frame/frame.h"
#include "kit/rank_list.h"
#include "proto/factionwar.h"

using namespace factionwar;

// The players of the current war by their record points, with the stars that they have taken.
class UIGuildWarRank : public UIBase {
    RankList ranks{nodes, 624 /*未上榜*/, nullptr, [](int64_t stars) { return std::to_string(stars); }};

    void onInit() override {
        on([this](const MSG_FACTIONWAR_RANK_RESP& answer) {
            ranks.draw(ranked(answer.ranklist, &Ranker::record, &Ranker::star));
            offerOwnCard();
        });
        ranks.drawWaiting();
        offerOwnCard();
        submit(MSG_FACTIONWAR_RANK_REQ{});
    }

    void offerOwnCard() {
        nodes["Image_24_0"].onTap([] { lookAt(ownCard()); });
    }
};
SCREEN(UIGuildWarRank)
KIND(UIGuildWarRank, OfGuild)
