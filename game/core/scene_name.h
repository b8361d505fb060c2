#pragma once

#include "engine/core/enumeration.h"

// Every scene of the game: negative ones are not played, 0 is none, then come the global map, the home and the places
// to go to. The texts are stored and name the scenes' files; "Station_Сontrol_Сentre" has two Cyrillic letters.
ENUM(SceneName, Init = -1, MainMenu = -2, IntermediateScene = -3, Resources = -4, Intro = -5, MobTest = -6, _Unknow = 0,
     MapScene, Home, HospitalTutorial, LevelRocksEasy, Cave1, AbandonedMinersVillage, LevelJungleEasy, Event_FallPoint,
     Event_AidFromAbove, Cave1TEST2, LevelRocksMedium, LevelJungleMedium, Event_DroneHunt, CaveEntrance2, Cave2,
     Far_Caves, Event_SeaGifts, Singing_Caves, Small_Cave_1_T1, Small_Cave_4_T1, Small_Cave_2_T2, Small_Cave_5_T2,
     Cargo_Ship_Inside, Adventurer, Final_boss_fight_on_the_bridge, Small_Cave_4_T1_CopyToQuest, Sewerage, Cargo_Ship,
     Event_RottenRocks, Hospital, LarsonShop, Alchimist, TipOffFromRaiders, ColdBeach, Second_Isle_Behind_the_bridge,
     Flooded_Village, Old_Ross_Cave, Smugglers_Cove_cave, Second_Isle_Smugglers_bay, Abandoned_mine, Nameless_cave,
     Second_Isle_Ghost_town, Abandoned_Crocodile_Nursery, GhostTownHospital, Military_bunker, Town_of_Masters, Prison,
     GRA_Outposts, Stone_Quarry, Abandoned_observer_station, Clean_scene,
     Station_Control_Centre AS("Station_Сontrol_Сentre"), Wasteland, SpaceShip, Arena, Arena2, BattlepassVillage,
     Military_bunker_start, BattlepassChristmas, Shipwreck_Island, RadioRock, FloodedFishingSpit, ClassicMap, Pinery,
     Far_forest, Charred_forest, Far_cliffs, High_ridge, Valley_of_stones, bunker_01, bunker_01_floor1, TentTown, CKS,
     CKS_floor1, Graveyard, Taun_City, bunker_03_floor1, Adventurer_camp, The_Last_Shelter, Ghost_Forest,
     Humanitarian_aid, Plane_crash, Car_accident, Vendor, RaiderCamp, Robbery_target, Neighbour_yard)
