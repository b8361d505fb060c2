#pragma once

#include <vector>

class ContainerObject;

// For whoever hides something for the survivor to find.

std::vector<ContainerObject*> boxesOfThePlace();  // but for what others carry, and for his own bag
bool isLocked(const ContainerObject* box);
bool goesWithAStep(const ContainerObject* box);  // the story has put it there, and takes it away
// Drops those that go with a step, and those with a lock on them, or behind one, if that leaves any.
void preferOpenOnes(std::vector<ContainerObject*>& boxes);
