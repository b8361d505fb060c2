#pragma once

#include "engine/core/enumeration.h"

// Who somebody is: the survivor, the people of the story, kinds of strangers. Texts, portraits and the markers of who
// speaks in a quest go by these names.
ENUM(TypeCharacter, None, Hero, Alchemist = 18, Medic = 38, Owen = 100, Jill, Johnny, Carpenter, Tollman, Makana, Rick,
     Kealoha, Tolik, Marina, Vavo, Cook, Shepherd, Larson, Ross, Agata, Billy, Kayle, Jack, Driver, Brown, Jessica,
     Signaller, Callisto, Selen, Chief, Nora, Hermit, Buller, Fellow, Barman, Harry, Jean, Jim, Smith, Adventurer,
     Trader, Deckhand, Courier, Neighbour, Captive, Sleeper, Doctor, Scientist, Villager, Rebel, Smuggler, Guard,
     Soldier, Raider, Robot, Stranger, Walter, Pierre, Foreman, Sergeant, Miner, Forgetful, Stewardess, Captain, Ruud,
     Joost, Anselm, Finch, RedKealoha, Dolores, Osbert, Kelly, Assistant, Brother, Olga, Cecil, Thief, Bookmaker,
     Trainer, FamilyMan, Telephonist, Patient, Schultz, Stolz, Beekeeper, Playwright, Three, Five, Lady, Pip, Gus, Wife,
     Guide, Collier)
