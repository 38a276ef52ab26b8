#pragma once
#include "cache/purchase.h"

// A purchase on a phone: the phone tells the device's address, the payment backend makes an order, the phone takes the
// payment for it. One at a time, until its order is there or has failed.
void sdk_payFunc(const PayArgs&);
// The phone has told the address. `allText`: it wants no numbers in the record of build jov, and a plain name.
void orderFrom(const std::string& ip, bool allText = false);

// Of the last purchase.
inline PayArgs g_sdk_pay_args;
inline std::string g_productName;  // its title; once it is ordered, its id in the store
inline double g_amount = 0;
inline std::string g_currency;

std::string paymentAddress(const char* endpoint);  // at the payment backend, for this build
