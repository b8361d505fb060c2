#pragma once

#include <vector>

class ContainerObject;

// For whoever hides something for the survivor to find.

bool isLocked(const ContainerObject* box);
// Drops those with a lock on them, or behind one, if that leaves any.
void preferOpenOnes(std::vector<ContainerObject*>& boxes);
