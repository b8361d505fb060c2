#pragma once

// Something that has to rest before it can be used again, and can't be taken away meanwhile.
class ICountdown {
 public:
  virtual ~ICountdown() = default;
  virtual float Countdown() const = 0;  // seconds; above 0 while it rests
};
