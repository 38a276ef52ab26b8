#include "tables/local_data.h"

RowOf<TAB_StarModel> getHeroBaseInfo(int64_t configid, int64_t star) {
    static PairIndex<TAB_StarModel> models(&TAB_StarModel::HeroId, &TAB_StarModel::Star);
    return models(configid, star ? star : g_tab<TAB_Hero>(configid)->InitialStar);
}
