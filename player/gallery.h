#pragma once

#include <string>

// Sets up a place where looks stand in rows, for whoever makes them: "all", or those with a part in their names.
void openGallery(const std::string& part);

// The same place with that many things in sight, and thirty people who walk among them: what a full location costs.
void openCrowd(int things);
