#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/looks/mesh.h"

class LookRecord;

// The shape that a record names, in white; only ground has colours of its own.
Mesh readShape(LookRecord& record, const std::function<Colour(const std::string& name)>& colourOf);

// Where its copies stand: one, a row, or many strewn about.
std::vector<Matrix> readPlacements(LookRecord& record, Vector3 origin, int seed);
