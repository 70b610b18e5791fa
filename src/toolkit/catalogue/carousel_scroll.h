#pragma once

#include "framework/ui/screen/screen_utils.h"

// A strip without ends: its layout group places the elements once, they are measured, and from then on each one that
// leaves the strip on one side comes back on the other.

namespace lumo {

class CarouselScroll;

class ScrollElement : public Component {
  FIELDS(Component, _elementRT, _contentRT, _spaceDividerRT, _canCenterElement, _scrollHeader, _categoryIcon)
  float LeftSpawnPosition = 0, RightSpawnPosition = 0;  // beyond these its centre comes back on the other side
  int PaginationID = 0;                                 // its page, set by whoever makes the elements

  virtual void Init();
  void UpdatePositions();  // measures it

  Vec3 position() const;  // of its middle, with the divider
  void SetPosition(Vec3 world);
  Vec3 anchoredPosition() const { return _elementRT->AnchoredPosition(); }
  void SetAnchoredPosition(Vec3 value) { _elementRT->SetAnchoredPosition(value); }

  Vec2 ScreenSize() const { return _screenSize; }
  Vec2 WorldSize() const { return _worldSize; }
  Vec2 PanelLeftSize() const { return _panelLeftSize; }
  Vec3 DefaultPosition() const { return _defaultPosition; }
  float LeftEdge() const { return position().x - _worldSize.x / 2; }
  float RightEdge() const { return position().x + _worldSize.x / 2; }
  const Ref<RectTransform>& ElementRT() const { return _elementRT; }
  bool CanCenterElement() const { return _canCenterElement; }
  const std::string& scrollHeaderText() const { return _scrollHeader; }
  const Ref<Sprite>& categoryIcon() const { return _categoryIcon; }

 private:
  Ref<RectTransform> _elementRT;  // its own unless set
  Ref<RectTransform> _contentRT, _spaceDividerRT;
  bool _canCenterElement = false;
  std::string _scrollHeader;
  Ref<Sprite> _categoryIcon;
  Vec2 _screenSize, _worldSize, _panelLeftSize;
  Vec3 _defaultPosition;
};

// What all strips without ends do with their elements.
struct ScrollElements {
  using List = std::vector<Ref<ScrollElement>>;
  static List Collect(const Ref<RectTransform>& content);  // in the order of the hierarchy, hidden ones left out
  static float Distance(const List& elements, size_t startIndex);  // the width of all others
  static void Measure(const List& elements, float viewLeft);
  // Lets those out of reach come back on the other side, `tolerance` before the right limit and behind the left one.
  static void Wrap(const List& elements, float tolerance = 0);
  static Ref<ScrollElement> Next(const List& elements, const Ref<ScrollElement>& from);
  static Ref<ScrollElement> Previous(const List& elements, const Ref<ScrollElement>& from);

  // The first of those nearest to x; none in an empty list.
  template <class Place>
  static Ref<ScrollElement> Nearest(const List& elements, float x, Place place) {
    auto distance = [&](const Ref<ScrollElement>& element) { return std::abs(std::invoke(place, *element) - x); };
    auto found = std::ranges::min_element(elements, {}, distance);
    return found == elements.end() ? nullptr : *found;
  }
  static float Center(const ScrollElement& element) { return element.position().x; }
};

// Adds to what a carousel does.
class CarouselScrollBehaviour : public Component {
  FIELDS(Component)
  virtual void Initialize(const Ref<CarouselScroll>& carousel) = 0;
  virtual void UpdateScroll(const Ref<CarouselScroll>& carousel) = 0;          // each frame
  virtual void OnScrollChange(const Ref<ScrollElement>& element) = 0;          // another one is in front
  virtual void OnFinishScrollUpdate(const Ref<CarouselScroll>& carousel) = 0;  // the elements were measured
  virtual void Clear() = 0;
};

class CarouselScroll : public Component {
  FIELDS(Component, _carouselViewportRT, _carouselScrollContentRT, _layoutGroup, _arrayScrollExtensions,
         RecalculationLayoutOnEnable)
  enum class LayoutState { NONE = 0, UPDATING = 1, UPDATED = 2 };
  using LayoutCallback = Callback<Ref<CarouselScroll>>;
  bool RecalculationLayoutOnEnable = true;  // when the app comes back, too

  void Init();  // once; the elements are there
  void Show();
  void Hide();
  void RecalculateLayout();
  void ForceRecalculateLayout();
  void Clear();
  void ForgetElements();  // their objects stay

  // Who waits for the measuring; one at a time. `immediate`: called at once when it is done already.
  void AddLayoutStateUpdateEvent(LayoutCallback callback, bool immediate);
  void RemoveLayoutStateUpdateEventListeners() { _scrollLayoutUpdateEvent = nullptr; }

  void MoveTo(const Ref<ScrollElement>& element);             // at once; needs a measured layout
  void SetElementInFront(const Ref<ScrollElement>& element);  // tells the extensions when it is another one

  const Ref<ScrollElement>& ElementInFront() const { return _currentTargetElement; }

  void SetMainLayoutSystemActive(bool active);
  float GetDistance(int startIndex) const {
    return ScrollElements::Distance(_scrollElementList, static_cast<size_t>(startIndex));
  }
  Ref<ScrollElement> FindNextSnapElement() const {
    return ScrollElements::Nearest(_scrollElementList, 0, &ScrollElements::Center);
  }
  static Routine WaitForFrame(int count);

  const ScrollElements::List& Elements() const { return _scrollElementList; }
  const Ref<ScrollRectFast>& ScrollRect() const { return _scrollRect; }
  const Ref<RectTransform>& Content() const { return _carouselScrollContentRT; }
  Rect viewRect() const { return _viewPortRect; }
  LayoutState State() const { return _layoutState; }

  void OnEnable() override { ForceRecalculateLayout(); }
  void OnUpdate() override;
  void OnAppPause(bool paused) override;

 private:
  Routine Measure();
  float WayTo(const ScrollElement& element) const;

  Ref<RectTransform> _carouselViewportRT, _carouselScrollContentRT;
  Ref<LayoutGroup> _layoutGroup;  // works only while the elements are measured
  std::vector<Ref<CarouselScrollBehaviour>> _arrayScrollExtensions;
  Ref<ScrollRectFast> _scrollRect;
  ScrollElements::List _scrollElementList;
  Ref<ScrollElement> _elementToMove, _currentTargetElement;
  bool _isInitialized = false;
  LayoutState _layoutState = LayoutState::NONE;
  Rect _viewPortRect;
  LayoutCallback _scrollLayoutUpdateEvent;
};

class IScrollChangeListener {
 public:
  virtual ~IScrollChangeListener() = default;
  virtual void OnScrollChange(int pageIndex) = 0;
};

// Leads an element to the middle when the finger lets go. It stands on the scroll view's object.
class CenterSnapBehaviour : public CarouselScrollBehaviour,
                            public BeginDragHandler,
                            public DragHandler,
                            public EndDragHandler {
  FIELDS(CarouselScrollBehaviour, EnableSnapping, _dragMaxDelta, _scrollPositionX)
  bool EnableSnapping = true;

  void Initialize(const Ref<CarouselScroll>& carousel) override;
  void UpdateScroll(const Ref<CarouselScroll>& carousel) override;
  void OnScrollChange(const Ref<ScrollElement>&) override {}
  void OnFinishScrollUpdate(const Ref<CarouselScroll>& carousel) override;
  void Clear() override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent&) override {}
  void OnEndDrag(PointerEvent& event) override;

  void SnapClosestElement();
  Ref<ScrollElement> FindCloseItem(bool left) const;
  Ref<ScrollElement> FindCloseItem() const {
    return ScrollElements::Nearest(Elements(), _scrollPositionX, &ScrollElements::Center);
  }
  Ref<ScrollElement> GetNextElement() const { return ScrollElements::Next(Elements(), _autoScrollTarget); }
  Ref<ScrollElement> GetPreviousElement() const { return ScrollElements::Previous(Elements(), _autoScrollTarget); }
  void AddScrollChangeListener(IScrollChangeListener* listener);
  void RemoveScrollChangeListener(IScrollChangeListener* listener);

  void OnEnable() override;
  void OnDisable() override;

 private:
  const ScrollElements::List& Elements() const { return _carouselScroll->Elements(); }
  float ContentX() const { return _carouselScroll->Content()->Position().x; }

  float _dragMaxDelta = 50;    // world units; a longer drag turns the page
  float _scrollPositionX = 0;  // of the element in the middle
  float _startScrollX = 0;
  int _finger = -1;             // that moves the strip
  Vec3 _defaultScrollPosition;  // local: the canvas may change its size in between
  Ref<CarouselScroll> _carouselScroll;
  Ref<ScrollElement> _autoScrollTarget;
  bool _isMovingToTarget = false;
  std::vector<Ref<IScrollChangeListener>> _scrollChangeListenerList;
};

// A row of dots, one for each page.
class PageDots {
 public:
  PageDots(Ref<Sprite>& selected, Ref<Sprite>& deselected) : _selected(selected), _deselected(deselected) {}
  void Create(const Ref<Image>& dot, int count, const Ref<Transform>& parent);
  void Select(int index);
  void Destroy();

 private:
  Ref<Sprite>&_selected, &_deselected;
  std::vector<Ref<Image>> _paginationCircleList;
};

class InnerLobbyPaginator : public CarouselScrollBehaviour {
  FIELDS(CarouselScrollBehaviour, _dotTemplate, _selectedSprite, _deselectedSprite, paginatorParent)
  void Initialize(const Ref<CarouselScroll>& carousel) override;
  void UpdateScroll(const Ref<CarouselScroll>&) override {}
  void OnScrollChange(const Ref<ScrollElement>& element) override { UpdateElements(element->PaginationID); }
  void OnFinishScrollUpdate(const Ref<CarouselScroll>& carousel) override;  // makes the dots, the first time
  void Clear() override {}
  void UpdateElements(int index) { _dots.Select(index); }

 private:
  Ref<Image> _dotTemplate;
  Ref<Sprite> _selectedSprite, _deselectedSprite;
  Ref<Transform> paginatorParent;
  bool isInitialized = false;
  PageDots _dots{_selectedSprite, _deselectedSprite};
};

class ScrollPaginator : public Component, public IScrollChangeListener {
  FIELDS(Component, _dotTemplate, _selectedSprite, _deselectedSprite)
  void Initialize(int pageCount, const Ref<Transform>& parent = nullptr);  // its own object unless told
  void OnScrollChange(int pageIndex) override { _dots.Select(pageIndex); }
  void Clear() { _dots.Destroy(); }

 private:
  Ref<Image> _dotTemplate;
  Ref<Sprite> _selectedSprite, _deselectedSprite;
  PageDots _dots{_selectedSprite, _deselectedSprite};
};

// Compares how a thrown list slows down with what its numbers say. No scene uses it yet.
class VelocityDampingCalculations : public Component {
  FIELDS(Component, _scrollRect, _expectedDurationLbl, _expectedDistanceLbl, _actualDurationLbl, _actualDistanceLbl,
         _initialVelocity)
  METHODS(Component, RunTest)
  void RunTest();
  void OnFirstFrame() override { StartRoutine(Watch()); }

 private:
  Routine Watch();
  Ref<ScrollView> _scrollRect;
  Ref<Label> _expectedDurationLbl, _expectedDistanceLbl, _actualDurationLbl, _actualDistanceLbl;
  float _initialVelocity = 1000, _timeCounter = 0, _startPos = 0;
};

}  // namespace lumo
