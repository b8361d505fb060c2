#pragma once

// Connects a run with the computer it runs on: loudspeakers, language, browser, and a folder for what a phone would
// keep elsewhere.
class Desktop {
 public:
  Desktop();
  ~Desktop();
};
