#include "kit/bands.h"

#include "frame/frame.h"
#include "kit/rank_list.h"
#include "kit/rewards.h"

const Band* bandOf(const std::vector<Band>& bands, int64_t place) {
    const auto found = std::find_if(bands.rbegin(), bands.rend(), [place](const Band& band) {
        return place > 0 && band.from <= place && place <= band.to;
    });
    return found == bands.rend() ? nullptr : &*found;
}

static int64_t onlyPlaceOf(const Band& band) { return band.from == band.to ? band.from : 0; }

static Words placesOf(const Band& band) {
    if (!band.words.empty()) return band.words;
    return band.from == band.to ? Words(band.from) : Words{band.from, "-", band.to};
}

void drawBands(UIBase& screen, const std::vector<Band>& bands, int64_t ownPlace, TextId unranked) {
    drawBands(screen.root(), bands, ownPlace, unranked);
}

void drawBands(Node& root, const std::vector<Band>& bands, int64_t ownPlace, TextId unranked) {
    if (Node* list = root.role("bands"))
        list->fill(bands, [](Node& row, const Band& band) {
            drawPlace(row.role("medal"), row.role("place"), onlyPlaceOf(band), placesOf(band));
            if (Node* rewards = row.role("rewards")) showRewards(*rewards, band.rewards);
        });
    const Band* const own = bandOf(bands, ownPlace);
    drawPlace(root.role("ownMedal"), root.role("ownPlace"), onlyPlaceOf(orEmpty(own)),
              own ? Words(ownPlace) : Words(g_getStrById(unranked)));
    if (Node* rewards = root.role("ownRewards")) showRewards(*rewards, orEmpty(own).rewards);
}
