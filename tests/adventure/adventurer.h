#pragma once
#include <gtest/gtest.h>

#include "cache/FightCache.h"
#include "cache/ItemCache.h"
#include "cache/TrialCache.h"
#include "client.h"

// A veteran in the adventure hall, which he has entered from the city.
class Adventures : public testing::Test {
protected:
    Client client;

    Adventures() {
        client.skipTo("tue 12:00").logInVeteran();  // so that no tournament's reminder covers the hall
        enterHall();
    }

    void enterHall() {
        client.enterCity().tap("Button_btn_func10").advance(.5);
        if (UIBase* chat = g_manager->find("UIMainHomeChat")) chat->close();
    }

    Client& tap(const std::string& widget) { return client.tap(widget).advance(.5); }
    Client& agree() { return tap("Button_Sure"); }

    void dismiss(const char* popup) {
        ASSERT_TRUE(client.isOpen(popup)) << popup;
        g_closeDlgWithName(popup);
        client.advance(.1);
    }

    static int64_t held(int64_t item) { return ItemCache->getItemCount(item); }
    bool toasted(const std::string& text) { return client.toasts().find(text) != std::string::npos; }

    static void waitUntil(const std::function<bool()>& done) {
        for (int steps = 0; !done(); steps++) {
            ASSERT_LT(steps, 4000) << "it does not happen";
            g_manager->frame(.25);
        }
    }

    bool closeResult() {  // waits for the result; returns true for a victory
        waitUntil([] { return g_manager->findMoreAny("UIWin") || g_manager->findMoreAny("UILose"); });
        client.advance(1);
        UIBase* const win = g_manager->findMoreAny("UIWin");
        if (UIBase* result = win ? win : g_manager->findMoreAny("UILose")) result->closeUI();
        client.advance(.5);
        return win;
    }
};
