#pragma once
#include "frame/value.h"
#include "kit/attributes.h"
#include "proto/totem.h"
#include "tables/collection.h"

// The cards that heroes carry.
totem::Totem cardOf(const Value&);  // from a totem::Totem or from {configid, lv, grade}

std::vector<const TAB_TotemGrade*> cardGrades(int64_t configid);
int64_t cardQuality(const totem::Totem&);
Attributes cardAttributes(const totem::Totem&);  // the sum of all levels and grades that it has reached

std::unique_ptr<Node> cardIcon(const totem::Totem&);
void openCardDetails(const totem::Totem&);
