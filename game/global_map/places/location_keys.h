#pragma once

#include "engine/core/enumeration.h"

namespace GlobalMap {

// Who a place on the map is. The texts are stored; three of them hold Cyrillic letters that look Latin.
ENUM(LocationNameKey, None = -1, Home, Forest, Rocks, Cave, CurveRock, RainForests, HumanitarianAidEvent,
     DroneCrashEvent AS("DroneСrashEvent"), FallPoint_Event, ColdBeach, KarstCave, SingingCaves, SaltyWitch,
     RottenRocks, FieldLaboratory, RaiderCamp, SmugglersCache, Alchimist, GRA_base, ColdBeach_2, RebelCamp, GRAOutpost,
     GhostTownHospital, MilitaryBunker, DesolateMine, NamelessCave, SmugglersCove,
     BridgeSidePlateau AS("ВridgeSidePlateau"), AbandonedMinersVillage, AbandonedCrocodileNursery, Prison,
     Abandoned_observer_station, Station_Control_Centre AS("Station_Сontrol_Сentre"), HospitalTutorial, Stone_Quarry,
     Wasteland, SpaceShip, Arena, Arena2, BattlepassVillage, BattlepassChristmas, Bridgehead, CaveMouth, FishingSpit,
     GhostTown, ShipwreckIsland, RadioRock, MastersTown, AgataHideout, HermitDen, FarCaves, SmugglersVault, RossCave,
     Hospital, CargoHold, Sewerage, TwelfthBunker)

ENUM(LocationDescriptionKey, None = -1, HomeDescription, JungleDescription, NearPlateauDescription,
     NearCavesDescription, CurveRockDescription, RainForestsDescription, HumanitarianAidDescription,
     DroneCrashDescription AS("DroneСrashDescription"), FallPoint_description, ColdBeach_description,
     KarstCave_description, SingingCaves_description, SaltyWitch_description, RottenRocks_description,
     FieldLaboratory_description, TipOffFromRaiders_description, Smuggler_TipOffFromRaiders_description,
     AGR_TipOffFromRaiders_description, Agr_RaiderCamp_description, Smuggler_RaiderCamp_description,
     RebelCamp_description, GRAOutpost_description, GhostTownHospital_description, MilitaryBunker_description,
     AbandonedMinersVillage_description, NamelessCave_description, SmugglersCove_description,
     BridgeSidePlateau_description AS("ВridgeSidePlateau_description"), AbandonedCrocodileNursery_description,
     Prison_description, Abandoned_observer_station_description, Stone_Quarry_description, Wasteland_description,
     SpaceShip_description, Arena_description, Arena2_description, BattlepassVillage_description,
     BattlepassChristmas_description, Bridgehead_description, HospitalTutorial_description, CaveMouth_description,
     FishingSpit_description, SeaGifts_description, MastersTown_description, GhostTown_description,
     ShipwreckIsland_description, DesolateMine_description, RadioRock_description)

ENUM(DifficultyLevels, None, D1, D2, D3, D4, D5, D6, D7)
ENUM(Islands, First, Second)
ENUM(IslandName, First, Second)
ENUM(SectorName, CrashSite)
ENUM(Biome, Land, Water)
ENUM(LocationPlacementRestrictions, Ground, Water, Shore)

}  // namespace GlobalMap
