#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

class Label;
class MailItem;
struct DataMailItem;
struct DataMailItemFree;
struct StoreItem;

// The mail: the one way by which things reach the survivor from outside his own finding and making. They wait here
// until he takes them. Some water and food come by themselves.
class StoreMailBox : public Component {
 public:
  // `modifications` are the numbers of those on a weapon.
  void NewMailItem(int _item, int _number, bool _saveStore = true, const std::vector<int>& modifications = {});
  void NewMailItem(const StoreItem& line);
  // A thing of his own for which there is no place any more. It comes back as it was.
  void sendBack(const ItemRecord& thing);
  // Puts up to one stack of a mail into the bag. False when there was no room for all of that.
  static bool take(DataMailItem& mail);

  static bool hasMail();

  void GiveFree();
  bool TryGiveFree(DataMailItemFree& data) const;

  void OpenMailBox(bool valueChange);
  void UpdateMailInfo();
  // Makes a text on its badge show how many mails wait, from now on.
  static void keepCounting(Label* badge);
  static void UpdateMailInfoObject(Label* info);

  void onStart() override;

  int timeLifeInMail = 432000;  // seconds that free mail waits
  int cooldown = 86400;         // until the next comes, after it was taken or has gone
  Ref<Object> mailBox;
  Ref<Object> mailContent;
  Ref<Object> noMail;  // says so
  Ref<Label> mailInfoStore;
  Ref<MailItem> mailItemTemplate;

  FIELDS(timeLifeInMail, cooldown, mailBox, mailContent, noMail, mailInfoStore, mailItemTemplate)
  OPERATIONS(OpenMailBox)

 private:
  static inline PerRun<Event<>> changed;

  void mailHasCome();
  void fillList();
};
