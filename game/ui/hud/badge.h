#pragma once

class Label;

// The number on a button is red while something behind it can be taken at once.
void markAsTakeable(const Label* number, bool isTakeable);
