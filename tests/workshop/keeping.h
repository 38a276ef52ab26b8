#pragma once
#include "cache/ItemCache.h"
#include "cache/bag.h"
#include "heroes/growing.h"
#include "tables/common.h"

// A role of level 80 in the city, with an empty bag and money.
class Keeping : public Growing {
protected:
    static constexpr int64_t ESSENCE = 8028;

    explicit Keeping(const char* edition = "") : Growing(edition) {
        practice::Role& role = client.role();
        while (!role.items.empty()) role.take(role.items.back(), role.items.back().count);
        give({{GOLD, 10'000'000}, {ESSENCE, 1'000'000}, {DIAMONDS, 5000}});
    }

    ItemPtr piece(int64_t configid) {  // a rune or a treasure
        const int64_t id = client.role().give({{configid, 1}}).front().id;
        client.advance(.1);
        return ItemCache->getItemInfo(id);
    }

    void openBag(int tab) { tap({"Button_btn_func8", "Button_type_" + std::to_string(tab)}); }
    static std::string text(TextId id, WordList values = {}) { return g_getStrById(id, values); }
    bool told(TextId id, WordList values = {}) { return toasts().find(text(id, values)) != std::string::npos; }
};
