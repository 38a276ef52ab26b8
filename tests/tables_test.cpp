#include "client.h"

TEST(Tables, ShippedModulesLoadWithoutAMessage) {
    for (const std::string& fault : loadTables("src/data")) ADD_FAILURE() << fault;
}
