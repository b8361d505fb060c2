#pragma once

#include <span>
#include <string>

class Offer;

// How high on its ladder an offer is made.

// For a player who has never paid: one higher for each offer that he has let pass, so that they grow cheaper.
int GetTierLvlConversion(std::span<const Offer> offers);
// For one who has: by the dollars that he has paid.
int CalculateLvlProgressiveTier(float sum);

int GetTierProgressiveGroup(const std::string& groupProgressive);
void SetTierProgressiveGroup(const std::string& groupProgressive, int value);
