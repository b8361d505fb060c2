/*
 * Registers a component whose only data is one flat colour.
 */
#include "engine/looks/silhouette.h"

REGISTER(Silhouette)
