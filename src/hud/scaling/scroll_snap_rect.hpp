#pragma once

#include "runtime/interface/pointer.hpp"

namespace rt {
class ScrollView;
class Text;
} // namespace rt

namespace game {

// Turns the scroll view on its object into pages, a child of the content each: it always comes to rest on
// one.
class ScrollSnapRect : public rt::Component, public rt::PointerHandler {
public:
    int startingPage = 0;
    float fastSwipeThresholdTime = 0.3f;  // seconds; a quicker drag turns the page
    int fastSwipeThresholdDistance = 100; // when it is longer, reference units
    float decelerationRate = 10;          // of the way to a page
    rt::Ref<rt::Text> counter;            // "3/7"
    rt::Signal<int> PageChosen;           // it may still be on its way there

    void SetPagePositions();    // lays the pages out anew
    void SetPage(int page);     // at once; the nearest one that there is
    void LerpToPage(int page);  // softly
    int GetNearestPage() const; // to where it stands
    int CurrentPage() const { return currentPage_; }
    void NextScreen() { LerpToPage(currentPage_ + 1); }
    void PreviousScreen() { LerpToPage(currentPage_ - 1); }

    void OnStart() override;
    void OnLateUpdate() override;
    void OnBeginDrag(const rt::PointerEvent& event) override;
    void OnEndDrag(const rt::PointerEvent& event) override;
    DESCRIBE(ScrollSnapRect, (rt::Component), startingPage, fastSwipeThresholdTime,
             fastSwipeThresholdDistance, decelerationRate, counter, SetPagePositions, SetPage, LerpToPage,
             NextScreen, PreviousScreen)

private:
    bool Choose(int page); // false: there is none
    float PlaceOf(int page) const;
    float Place() const; // of the view along its pages, 0 to 1

    rt::Ref<rt::ScrollView> view_;
    bool horizontal_ = true, lerp_ = false;
    int pageCount_ = 0, currentPage_ = 0;
    double dragBegan_ = 0; // real seconds
    float draggedFrom_ = 0;
};

} // namespace game
