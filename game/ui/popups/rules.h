#pragma once

// Shows the ten rules by which one stays alive here.
void openRules();
