#pragma once

// Whether one of the popups is open that greet the player on the map: a daily reward, an offer, a present, the rating.
bool isMapPopupOpen();
