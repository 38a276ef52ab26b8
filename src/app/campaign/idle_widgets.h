#pragma once
#include "frame/dlg_manager.h"
#include "platform/widgets/node.h"
#include "tables/common.h"

// What several screens of the idle campaign show in the same way.

Words itemPicture(int64_t number);

// The income of a stage in the widgets "Image_icon_" and `texts`, each followed by 1 to 4.
void drawIncome(Node& layout, int64_t stage, const char* texts = "Text_drop_");
// An idle time in the text `label`; in the edition marlo on the four digits of its clock.
void drawIdleTime(Node& layout, const char* label, int64_t seconds);
void showPreview(Node& list, List items);  // icons without counts

void showInHandbook(const TAB_Item& heroItem, DlgManager::Layer);
