#pragma once
#include "cache/attempts.h"
#include "frame/listener.h"
#include "frame/state.h"
#include "proto/instance.h"
#include "tables/adventure.h"

// The daily instances: for each type the highest difficulty cleared and the day's attempts.
struct InstanceState : Listener {
    std::vector<instance::Instance> info;

    InstanceState();
    const instance::Instance* getDataByType(int64_t type) const;  // null when the server has named none
    Attempts attempts(int64_t type) const;

    bool reddotAdvDaily() const;
    bool reddotAdvDailyIns(int64_t type) const;  // doesn't check the player's level
    bool reddotAdvDailyInsType(const TAB_Instance&) const;

private:
    void updateInfo(const instance::Instance&);
};

extern Module<InstanceState> InstanceCache;

std::vector<const TAB_Instance*> instancesOf(int64_t type);  // by difficulty
int64_t instanceOpenLevel(int64_t type);
