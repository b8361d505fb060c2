#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/looks/skeleton.h"

class LookRecord;

using Skeletons = std::map<std::string, std::shared_ptr<const Skeleton>, std::less<>>;

// Reads the joints and clips of a figure. It may begin with those of one that is known already.
std::shared_ptr<const Skeleton> readSkeleton(LookRecord record, const Skeletons& known);
