using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// A list of any number of rows, each as high as what it shows. Only the rows in view and the next ones exist as objects; they are filled
/// anew as the list moves.
/// </summary>
/// <remarks>
/// Whoever owns the data changes them first and tells the list afterwards. <see cref="OnFillData"/> shows a row's data on an object and
/// gives it its final height, as a rule by <see cref="FreeSizeBase.ResizeTree"/>. The list knows no heights but those of the loaded rows:
/// the content covers just these, with some room where others follow.
/// </remarks>
public sealed class FreeSizeScrollRect : ScrollView
{
    /// <summary>How far the content reaches beyond the loaded rows where others follow.</summary>
    const float Margin = 200;

    public TextAlign myItemAlignment;
    public SceneObject myItemPrefab;

    /// <summary>Lies between the rows, and before the first and behind the last.</summary>
    public float mySpacing;

    /// <summary>Shows the data with an index on an object, and sizes it.</summary>
    public Action<SceneObject, int>? OnFillData;

    /// <summary>Whether the list begins at its last row, as a chat does.</summary>
    public bool myAlignBottom = true;

    /// <summary>The rows in view from top to bottom, and those that wait to be used again.</summary>
    readonly List<SceneObject> myUsedItems = [];
    readonly Queue<SceneObject> myCachedItems = [];

    /// <summary>The first loaded row, and the one behind the last.</summary>
    int myStartIndex, myEndIndex;
    int myCount;

    /// <summary>Where the content stood, and how high the view was, when the rows were last brought up to date.</summary>
    float myPrePos, myVisibleLength;
    bool myDirty;

    public int Count => myCount;
    public bool Dragging => IsDragging;

    /// <summary>Whether the last row is loaded.</summary>
    public bool IsLastVisible => myEndIndex == myCount;

    // ---- what owners tell

    /// <summary>Shows the first rows of a new count, or the last ones.</summary>
    public void Init(int count)
    {
        Clear();
        myCount = count;
        myStartIndex = myEndIndex = myAlignBottom ? count : 0;
        ResetContent();
        if (myAlignBottom) LoadStart();
        else LoadEnd();
        FitContentSize(anew: true);
    }

    public void Clear()
    {
        while (myUsedItems.Count > 0) Release(myUsedItems.Count - 1);
        myStartIndex = myEndIndex = myCount = 0;
    }

    /// <summary>Rows were added behind the last one.</summary>
    public void AddContentEnd(int count)
    {
        if (myCount == 0) Init(count);
        else myCount += count;
        myDirty = true;
    }

    /// <summary>The first rows were removed.</summary>
    public void RemoveContentBegin(int count)
    {
        count = Math.Clamp(count, 0, myCount);
        while (myStartIndex < count && myUsedItems.Count > 0) ReleaseStart();
        myCount -= count;
        myStartIndex = Math.Max(myStartIndex - count, 0);
        myEndIndex = myStartIndex + myUsedItems.Count;
        myDirty = true;
        if (myUsedItems.Count == 0) Init(myCount);
    }

    /// <summary>A row was put in.</summary>
    public void InsertConent(int index)
    {
        if (myCount == 0)
        {
            Init(1);
            return;
        }
        index = Math.Clamp(index, 0, myCount);
        var allInView = myStartIndex == 0 && IsLastVisible && !IsEndOverVisible;
        myCount++;
        var isAmongLoaded = index > myStartIndex && index < myEndIndex;
        if (isAmongLoaded || index == 0 && allInView) InsertLoaded(index);
        else if (index <= myStartIndex) (myStartIndex, myEndIndex) = (myStartIndex + 1, myEndIndex + 1);
        Refill();
    }

    /// <summary>A row was taken out.</summary>
    public void RemoveContent(int index)
    {
        if (myCount == 0) return;
        index = Math.Clamp(index, 0, myCount - 1);
        myCount--;
        if (index < myStartIndex) (myStartIndex, myEndIndex) = (myStartIndex - 1, myEndIndex - 1);
        else if (index < myEndIndex)
        {
            var at = index - myStartIndex;
            MoveItems(at + 1, myUsedItems[at].Area!.Height + mySpacing);
            Release(at);
            myEndIndex--;
            if (myUsedItems.Count == 0)
            {
                Init(myCount);
                return;
            }
        }
        Refill();
    }

    /// <summary>Makes the view higher or lower. What lies at its lower edge stays there.</summary>
    public void SetVisibleLength(float length)
    {
        ShiftContent(new(0, (Length - length) / 2));
        Obj.Area!.Height = length;
        Refill();
    }

    // ---- following the scroll

    public override void DragEnded(PointerEvent pointer)
    {
        base.DragEnded(pointer);
        var loaded = myUsedItems.Count;
        while (IsEndOutOfView) ReleaseEnd();
        while (IsStartOutOfView) ReleaseStart();
        if (myUsedItems.Count != loaded) FitContentSize();
    }

    protected override void LateFrame()
    {
        base.LateFrame();
        var moved = Place - myPrePos;
        var resized = myDirty || Length != myVisibleLength;
        if (myCount == 0 || moved == 0 && !resized) return;
        var (start, end) = (myStartIndex, myEndIndex);
        // While the finger is down rows are only added: they may be wanted again at once.
        if (moved < 0 || resized)
        {
            LoadStart();
            while (!IsDragging && myStartIndex > 0 && IsEndOutOfView) ReleaseEnd();
        }
        if (moved > 0 || resized)
        {
            LoadEnd();
            while (!IsDragging && myEndIndex < myCount && IsStartOutOfView) ReleaseStart();
        }
        myPrePos = Place;
        if (resized || (start, end) != (myStartIndex, myEndIndex)) FitContentSize();
    }

    // ---- what is in view, in the content's space

    float Length => Obj.Area!.Height;
    float Place => Content.Area!.AnchoredPosition.Y;
    float ViewTop => Length / 2 - Place;
    float ViewBottom => -Length / 2 - Place;

    static float Top(SceneObject item) => item.Area!.AnchoredPosition.Y + item.Area.Height / 2;
    static float Bottom(SceneObject item) => item.Area!.AnchoredPosition.Y - item.Area.Height / 2;

    /// <summary>Whether the first loaded row reaches above the view, so that none is needed before it.</summary>
    bool IsStartOverVisible => myUsedItems is [var first, ..] && Top(first) > ViewTop;
    bool IsEndOverVisible => myUsedItems is [.., var last] && Bottom(last) < ViewBottom;

    /// <summary>Whether the first loaded row lies outside the view and the others fill it.</summary>
    bool IsStartOutOfView => myUsedItems is [var first, .., var last]
        && Bottom(first) > ViewTop && Bottom(first) - Top(last) - mySpacing > Length;
    bool IsEndOutOfView => myUsedItems is [var first, .., var last]
        && Top(last) < ViewBottom && Top(first) + mySpacing - Top(last) > Length;

    // ---- loading and releasing rows

    void Refill()
    {
        LoadStart();
        LoadEnd();
        FitContentSize();
    }

    void LoadStart()
    {
        while (myStartIndex > 0 && !IsStartOverVisible) AddItemStart();
    }

    void LoadEnd()
    {
        while (myEndIndex < myCount && !IsEndOverVisible) AddItemEnd();
    }

    void AddItemStart()
    {
        var bottom = myUsedItems is [var first, ..] ? Top(first) : ViewBottom;
        var item = AddItem(0, --myStartIndex);
        PlaceItem(item, bottom + mySpacing + item.Area!.Height / 2);
    }

    void AddItemEnd()
    {
        var top = myUsedItems is [.., var last] ? Bottom(last) : ViewTop;
        var item = AddItem(myUsedItems.Count, myEndIndex++);
        PlaceItem(item, top - mySpacing - item.Area!.Height / 2);
    }

    /// <summary>Puts a row among the loaded ones and moves those behind it down.</summary>
    void InsertLoaded(int index)
    {
        var at = index - myStartIndex;
        var top = at == 0 ? Top(myUsedItems[0]) : Bottom(myUsedItems[at - 1]) - mySpacing;
        var item = AddItem(at, index);
        myEndIndex++;
        PlaceItem(item, top - item.Area!.Height / 2);
        MoveItems(at + 1, -item.Area.Height - mySpacing);
    }

    SceneObject AddItem(int at, int index)
    {
        if (!myCachedItems.TryDequeue(out var item)) item = UIUtils.Instantiate(myItemPrefab, Content);
        item.Active = true;
        myUsedItems.Insert(at, item);
        OnFillData?.Invoke(item, index);
        return item;
    }

    void PlaceItem(SceneObject item, float y) =>
        item.Area!.AnchoredPosition = new(UIUtils.GetAlignmentOffset(myItemAlignment, Content.Area!.Width - item.Area.Width), y);

    void MoveItems(int from, float up)
    {
        for (var i = from; i < myUsedItems.Count; i++) myUsedItems[i].Area!.AnchoredPosition += new Vector2(0, up);
    }

    void ReleaseStart()
    {
        Release(0);
        myStartIndex++;
    }

    void ReleaseEnd()
    {
        Release(myUsedItems.Count - 1);
        myEndIndex--;
    }

    void Release(int at)
    {
        var item = myUsedItems[at];
        myUsedItems.RemoveAt(at);
        myCachedItems.Enqueue(item);
        item.Active = false;
    }

    // ---- the content's rectangle

    /// <summary>Makes the content one view high and brings it to where it lies when nothing is scrolled.</summary>
    void ResetContent()
    {
        Content.Area!.Height = Length;
        ShiftContent(new(0, -Place));
        Velocity = Vector2.Zero;
        myPrePos = 0;
        myVisibleLength = Length;
        myDirty = false;
    }

    /// <summary>Makes the content cover the loaded rows. Nothing moves on the screen.</summary>
    /// <param name="anew">Whether the list has just been filled: a short one is then shown from its first row.</param>
    void FitContentSize(bool anew = false)
    {
        myVisibleLength = Length;
        myDirty = false;
        if (myUsedItems is not [var first, ..])
        {
            ResetContent();
            return;
        }
        var (top, bottom) = (Top(first) + mySpacing, Bottom(myUsedItems[^1]) - mySpacing);
        var isShort = myStartIndex == 0 && IsLastVisible && top - bottom < Length;
        if (isShort && anew)
        {
            if (myAlignBottom) MoveItems(0, Length - (top - bottom));
            return;
        }
        if (isShort) bottom = top - Length;
        if (myStartIndex > 0) top += Margin;
        if (myEndIndex < myCount) bottom -= Margin;
        var middle = (top + bottom) / 2;
        Content.Area!.Height = top - bottom;
        ShiftContent(new(0, middle));
        MoveItems(0, -middle);
        myPrePos += middle;
    }
}
