#pragma once

#include <string>

namespace qor::fuzz {

/// A labelled arylglycinate: a wedge, aromatic bonds, a charge, an isotope and an alias.
inline const std::string SampleMolfile = R"(sample
  Vardex

 12 12  0  0  1  0  0  0  0  0999 V2000
    0.0000    0.0000    0.0000 C   0  0
    0.0000    1.5000    0.0000 N   0  0
    1.2990   -0.7500    0.0000 C   0  0
    2.5981    0.0000    0.0000 O   0  5
    1.2990   -2.2500    0.0000 O   0  0
   -1.2990   -0.7500    0.0000 C   0  0
   -2.5981    0.0000    0.0000 C   0  0
   -3.8971   -0.7500    0.0000 C   0  0
   -3.8971   -2.2500    0.0000 C   0  0
   -2.5981   -3.0000    0.0000 C   0  0
   -1.2990   -2.2500    0.0000 C   0  0
   -5.1962   -3.0000    0.0000 C   0  0
  1  2  1  1
  1  3  1  0
  3  4  1  0
  3  5  2  0
  1  6  1  0
  6  7  4  0
  7  8  4  0
  8  9  4  0
  9 10  4  0
 10 11  4  0
 11  6  4  0
  9 12  1  0
A   12
Me
M  CHG  1   4  -1
M  ISO  1   3  13
M  END
)";

} // namespace qor::fuzz
