#include "kit/statistics.h"

void openStatistics(const Statistics& of, DlgManager::Layer layer) {
    const auto given = [](bool is, const Value& value) { return is ? value : Value(); };
    g_openDlgWithName("UIFightData", layer,
                      {{"notes", std::make_shared<std::vector<battle::NoteItem>>(of.notes)},
                       {"leftName", of.leftName},
                       {"rightName", of.rightName},
                       {"result", given(of.result >= 0, of.result)},
                       {"battleid", given(of.stored.id, of.stored.id)},
                       {"instance", given(!of.stored.instance.empty(), of.stored.instance)},
                       {"crossmsg", !of.stored.instance.empty()},
                       {"battledata", of.table},
                       {"otherdata", of.otherdata},
                       {"uifrom", given(of.fetched, "records")}});
}
