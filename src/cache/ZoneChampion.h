#pragma once
#include "cache/ChampionCache.h"
#include "frame/week.h"
#include "proto/zone.h"

// The champion tournament of all servers. It identifies players by their zoneId. Its lists of matches have all details.
struct ZoneChampionState : ChampionState {
    int64_t guessMoney = 0;

    ZoneChampionState();
    bool isMe(const PlayerCard&) const override;
    int64_t coins() const override { return guessMoney; }
    static Phase window();  // the current or next tournament: Saturday 12:00 to Sunday 13:00

private:
    List sectionSeconds() const override;
    void inintMainData(const zone::MSG_ZONE_CHAMP_INIT_RESP&);
    void initCurrGuessList(const zone::MSG_ZONE_CHAMP_GUESS_INFO_RESP&);
    void sectionBegan(const zone::MSG_ZONE_CHAMP_UPDATE_RESP&);
    int64_t scheduledSectionTime() const;
};

extern Module<ZoneChampionState> ZoneChampion;
