/*
 * Gives the neighbours of the older map a name, a house and a position, and keeps these under
 * preference keys so that they return at the next opening. NairborShow runs it: it places them
 * once they are allowed there, and after that may let the last one go. Moving out is nothing but
 * deleting stored keys, because whatever key is missing is drawn anew when the neighbours are
 * placed again.
 */
#include "game/global_map/classic/classic_neighbours.h"

#include <set>

#include "engine/core/run.h"
#include "engine/widgets/image.h"
#include "game/characters/hero/heros_corpse.h"
#include "game/core/game_manager.h"
#include "game/core/saving/shared_values.h"
#include "game/events/houses/neighbours.h"
#include "game/global_map/classic/classic_map.h"
#include "game/global_map/classic/classic_values.h"
#include "game/locations/maps/fog_of_war.h"

REGISTER(NeirbornModelAndName)
REGISTER(NairborShow)

namespace {

// Set at the first placing and not cleared here, so from then on it is enough without the radio.
constexpr StoredValue<bool> kAreOnTheMap{"NeirbAll"};
constexpr const char* kHouseKey = "NeirbIntHouse";

constexpr const char* kSyllablesOfNeighbours[] = {
    "mon", "shi", "ini", "zil", "zag", "ras", "kra", "ili", "one", "mal", "zak", "bal", "bil", "zak", "won",
    "avi", "ish", "gru", "che", "din", "kra", "flo", "tre", "lik", "top", "avi", "du",  "sti", "bat", "yak",
    "vat", "ish", "gre", "tru", "kit", "kat", "was", "gil", "mu",  "len", "dar", "gah", "dez", "kad", "gar",
    "gun", "wil", "all", "run", "son", "li",  "fre", "sen", "fre", "kor", "hsu", "dor", "hov", "not", "mar",
    "rel", "rat", "fan", "dja", "va",  "ani", "kuh", "jak", "ton", "gen", "eva", "do",  "max", "han", "mod",
    "rek", "min", "mur", "far", "kud", "dez", "gar", "el",  "gor", "ort", "var", "art", "uko", "kuv", "nis",
    "zan", "lol", "jak", "ako", "leg", "wod", "wos", "ali", "elu", "ana", "oli", "eva", "iri", "ori", "ala"};

// Keys count from one: neighbour 0 has "randomeNumb1".
std::string positionKey(std::size_t neighbour) {
  return "randomeNumb" + std::to_string(neighbour + 1);
}

}  // namespace

std::string NeirbornModelAndName::name() const {
  return PlayerPrefsExtend::GetString(KeyPrefsName, "Default1");
}

void NeirbornModelAndName::ShowRandomeHouseAndAddName() {
  // Name and house are drawn as a pair. If either is missing, both are replaced.
  if (!PlayerPrefsExtend::HasKey(KeyPrefsName) || !PlayerPrefsExtend::HasKey(kHouseKey + KeyPrefsName)) {
    PlayerPrefsExtend::SetString(KeyPrefsName, Classic::drawName(kSyllablesOfNeighbours));
    PlayerPrefsExtend::SetInt(kHouseKey + KeyPrefsName, dice().index(NairbornModelsHouse.size()));
  }
  const auto house = static_cast<std::size_t>(PlayerPrefsExtend::GetInt(kHouseKey + KeyPrefsName));
  // The remainder keeps an old number usable when the list has become shorter: 7 with five
  // pictures shows picture 2. The list must not be empty.
  Sign->setSprite(NairbornModelsHouse[house % NairbornModelsHouse.size()]);
  NairbIconName->setActive(Neighbor::NeighborLocation::secondsSinceVisit(name()) > ReloadTimeSeconds);
}

void NeirbornModelAndName::forget() {
  // Read before the keys go. Afterwards name() would give "Default1", and the saves of the wrong
  // name would be removed.
  const std::string gone = name();
  for (const std::string& key : {KeyPrefsName, kHouseKey + KeyPrefsName, Classic::kRaidHasBegun.keyOf(gone)})
    PlayerPrefsExtend::DeleteKey(key);
  Neighbor::NeighborLocation::RemoveNeighborLocationSaves(gone);
}

void NairborShow::onStart() {
  Neighbor::NeighborLocation::settleOlderBag();
  ShowNierbLock();
  FindWayToLocation::SendLocationNeirbNameToGM();
  const std::string last = Classic::kLastNeighbour.get();
  if (!GameManager::Instance->CurrentNeighbor.empty() || !Neighbor::NeighborLocation::isAllSeen(last)) return;
  // Nobody moves out while the survivor's bag lies in his yard.
  if (HerosCorpseHelperLocationManager::liesIn(SceneName::Neighbour_yard, last)) return;

  for (std::size_t number = 0; number < NeirborGameobject.size(); ++number) {
    // Compared by name and without stopping at the first match, so two who drew the same name
    // would leave together.
    if (NeirborGameobject[number]->name() != last) continue;
    NeirborGameobject[number]->forget();
    PlayerPrefsExtend::DeleteKey(positionKey(number));
  }
  // Only those just forgotten lack their keys, so only they are drawn anew. The others keep name,
  // house and position.
  ShowNierbLock();
}

void NairborShow::ShowNierbLock() {
  if (kAreOnTheMap.get() || Stored::kRadioIsImproved.get()) return InstantiateNeirbornLock();
  for (std::size_t number = 0; number < NeirborGameobject.size(); ++number)
    PlayerPrefsExtend::DeleteKey(positionKey(number));
}

void NairborShow::InstantiateNeirbornLock() {
  kAreOnTheMap.set(true);
  // Whoever has a position of his own keeps it.
  std::set<int> taken;
  // All stored positions are gathered before one is drawn, or an earlier neighbour could draw the
  // plot of a later one.
  std::vector<int> positions;
  for (std::size_t number = 0; number < NeirborGameobject.size(); ++number) {
    const int stored = PlayerPrefsExtend::GetInt(positionKey(number), -1);
    // With 3 stored for two neighbours, the first keeps it; the second insert fails and he gets
    // -1, which means draw. The range check stands first so that a bad number never enters
    // `taken`.
    const bool isSound = stored >= 0 && stored < std::ssize(positionForNeirborn) && taken.insert(stored).second;
    positions.push_back(isSound ? stored : -1);
  }
  for (std::size_t number = 0; number < positions.size(); ++number) {
    // Draws until a free position turns up, so there must be at least as many positions as
    // neighbours, or this would not end.
    while (positions[number] < 0) {
      const int drawn = dice().index(positionForNeirborn.size());
      if (taken.insert(drawn).second) positions[number] = drawn;
    }
    PlayerPrefsExtend::SetInt(positionKey(number), positions[number]);
    NeirbornModelAndName& neighbour = *NeirborGameobject[number];
    neighbour.ShowRandomeHouseAndAddName();
    neighbour.object().setLocalPosition(positionForNeirborn[positions[number]]);
    neighbour.object().setActive(true);
  }
  FogOfWarEffect::UpdateFogMapAction();
}
