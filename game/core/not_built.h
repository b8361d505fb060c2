#pragma once

// An operation that has to answer before its subsystem exists says so, once in the log: `notBuilt("Store::OpenShop")`.
void notBuilt(const char* operation);
