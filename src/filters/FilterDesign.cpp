/*
 * Looks up what a filter type is made of in a constant table, which has one row for each type up
 * to CleanPeak24.
 */
#include "filters/FilterDesign.h"

FilterDesign getFilterDesign (FilterWrapperType type)
{
    // The rows must follow the order of FilterWrapperType. The assertion compares only their
    // number, so two swapped rows would still compile and select the wrong filters.
    static constexpr FilterDesign designs[] = {
        { FilterDesign::OnePole, FilterResponse::LowPass, 1 },
        { FilterDesign::Clean, FilterResponse::LowPass, 1 },
        { FilterDesign::Warm, FilterResponse::LowPass, 1 },
        { FilterDesign::Clean, FilterResponse::LowPass, 2 },
        { FilterDesign::Warm, FilterResponse::LowPass, 2 },
        { FilterDesign::OnePole, FilterResponse::HighPass, 1 },
        { FilterDesign::Clean, FilterResponse::HighPass, 1 },
        { FilterDesign::Warm, FilterResponse::HighPass, 1 },
        { FilterDesign::Clean, FilterResponse::HighPass, 2 },
        { FilterDesign::Warm, FilterResponse::HighPass, 2 },
        { FilterDesign::Clean, FilterResponse::BandPass, 1 },
        { FilterDesign::Warm, FilterResponse::BandPass, 1 },
        { FilterDesign::Clean, FilterResponse::BandPass, 2 },
        { FilterDesign::Warm, FilterResponse::BandPass, 2 },
        { FilterDesign::Clean, FilterResponse::Notch, 1 },
        { FilterDesign::Warm, FilterResponse::Notch, 1 },
        { FilterDesign::Clean, FilterResponse::Notch, 2 },
        { FilterDesign::Warm, FilterResponse::Notch, 2 },
        { FilterDesign::Clean, FilterResponse::Peak, 1 },
        { FilterDesign::Clean, FilterResponse::Peak, 2 },
    };
    static_assert (std::size (designs) == size_t (FilterWrapperType::CleanPeak24));

    // Types count from 1 here, so type 4 reads row 3: Clean, low-pass, two stages. A value of 0 or
    // above CleanPeak24 has no row and must not be passed.
    return designs[size_t (type) - 1];
}
