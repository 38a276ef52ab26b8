#pragma once
#include "cache/purchase.h"

// A purchase on a phone has three steps: the phone reports the device's IP address, the payment backend creates an
// order, and the phone takes the payment. While an order is pending, no other purchase can start.
void sdk_payFunc(const PayArgs&);
// The phone has reported the IP address. `allText` is for build jov: its payment record then has texts in place of
// numbers, and the player's name isn't URL-encoded.
void orderFrom(const std::string& ip, bool allText = false);

// The last purchase:
inline PayArgs g_sdk_pay_args;
inline std::string g_productName;  // the title; after the order the product id in the store
inline double g_amount = 0;
inline std::string g_currency;

std::string paymentAddress(const char* endpoint);  // URL at the payment backend for this build
