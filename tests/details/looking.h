#pragma once
#include "cache/ItemCache.h"
#include "cache/owned.h"
#include "cache/player.h"
#include "client.h"
#include "kit/detail_popup.h"
#include "practice/world.h"
#include "pretend.h"

// A new role that is given things, and looks at them as the bag would open them.
class Looking : public testing::Test {
protected:
    Client client;
    Pretended bag{"UIBag"};

    Looking() { client.logIn(); }

    ItemPtr gain(int64_t configid, int64_t count = 1) {
        client.role().give({{configid, count}});
        client.advance(.1);
        return ItemCache->getItemInfoByConfigid(configid);
    }

    void look(const char* popup, const Value& args) {
        g_closeDlgWithName(popup);
        client.open(popup, args).advance(.4).sent();
    }

    void lookInBag(const char* popup, const ItemPtr& stack) {
        client.open("UIBag");
        look(popup, bagEntry(stack));
    }

    void tap(std::initializer_list<std::string> widgets) {
        for (const std::string& widget : widgets) client.tap(widget).advance(.4);
    }

    void dismiss(const char* screen) {
        ASSERT_TRUE(client.isOpen(screen)) << screen;
        g_manager->find(screen)->closeUI();
        client.advance(.4);
    }

    static std::string actions(const char* popup) {  // the names of the buttons that it offers
        std::string names;
        for (const auto& button : g_manager->find(popup)->root().role("actions")->children)
            if (button->visible()) names += (names.empty() ? "" : " ") + button->name;
        return names;
    }

    static int64_t held(int64_t item) { return ItemCache->getItemCount(item); }
};
