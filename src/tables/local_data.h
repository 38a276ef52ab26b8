#pragma once
#include <algorithm>

#include "tables/hero.h"

struct TAB_Skill;
struct TAB_StageClear;
struct TAB_EndlessLevel;
struct TAB_Area;

// Finds rows by the values of two columns. If several rows match, it returns the one with the highest id. The index is
// built again after the table was reloaded.
template <class T>
class PairIndex {
    struct Entry {
        int64_t first, second;
        const T* row;

        bool operator<(const Entry& other) const {
            return first != other.first ? first < other.first : second < other.second;
        }
    };

public:
    PairIndex(int64_t T::*first, int64_t T::*second) : _first(first), _second(second) {}

    RowOf<T> operator()(int64_t first, int64_t second) {
        const RowOf<T> row = upTo(first, second);
        return row && (*row).*_second == second ? row : g_tab<T>(-1);
    }

    // The highest second key that is not above this one: a skill shown at level 5 that ends at level 3.
    RowOf<T> upTo(int64_t first, int64_t second) {
        const auto rows = g_tabSrc<T>();
        if (rows.size() && _of != &rows[0]) {
            _of = &rows[0];
            _entries.clear();
            for (const T& row : rows) _entries.push_back({row.*_first, row.*_second, &row});
            std::stable_sort(_entries.begin(), _entries.end());
        }
        const auto behind = std::upper_bound(_entries.begin(), _entries.end(), Entry{first, second, nullptr});
        return behind != _entries.begin() && behind[-1].first == first ? RowOf<T>(behind[-1].row) : g_tab<T>(-1);
    }

private:
    int64_t T::*const _first;
    int64_t T::*const _second;
    std::vector<Entry> _entries;
    const T* _of = nullptr;
};

// A hero's appearance and base values at a star. Without `star`, those at the hero's first star.
RowOf<TAB_StarModel> getHeroBaseInfo(int64_t configid, int64_t star = 0);
RowOf<TAB_BreakThrough> getHeroBreakInfo(int64_t BreakID, int64_t BreakLv);
RowOf<TAB_ElevateStar> getElevateStarInfo(int64_t StarID, int64_t StarLevel);
RowOf<TAB_ElevateStar> topStar(int64_t StarID);                 // the last step of a hero's track
RowOf<TAB_Skill> skillAtLevel(int64_t GroupID, int64_t level);  // or the highest level that the skill has
RowOf<TAB_StageClear> getStageClearData(int64_t Type, int64_t RewardIndex);
RowOf<TAB_EndlessLevel> getEndlessLevelData(int64_t type, int64_t level);
RowOf<TAB_Area> getAreaData(int64_t ProvinceId, int64_t CityId);
