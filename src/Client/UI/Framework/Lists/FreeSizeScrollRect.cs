using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// List with any number of rows, each as high as its content. Only the visible rows and their neighbours exist as objects, which are reused
/// for other rows as the list scrolls.
/// </summary>
/// <remarks>
/// Change the data first, and then notify the list. <see cref="OnFillData"/> shows the data of a row on an object and gives it its final
/// height, usually by calling <see cref="FreeSizeBase.ResizeTree"/>. The list only knows the heights of the loaded rows, so the content
/// covers just these, plus a margin where more rows follow.
/// </remarks>
public sealed class FreeSizeScrollRect : ScrollView
{
    /// <summary>Extra height of the content at an end where more rows follow.</summary>
    const float Margin = 200;

    public TextAlign myItemAlignment;
    public SceneObject myItemPrefab;

    /// <summary>Space between the rows, before the first and after the last.</summary>
    public float mySpacing;

    /// <summary>Shows the data at an index on a row object, and sets the size of the object.</summary>
    public Action<SceneObject, int>? OnFillData;

    /// <summary>Whether the list starts at its last row, like a chat.</summary>
    public bool myAlignBottom = true;

    /// <summary>Loaded rows, from top to bottom.</summary>
    readonly List<SceneObject> myUsedItems = [];

    /// <summary>Row objects that can be reused.</summary>
    readonly Queue<SceneObject> myCachedItems = [];

    /// <summary>Range of the loaded rows. The end index is exclusive.</summary>
    int myStartIndex, myEndIndex;
    int myCount;

    /// <summary>Position of the content and height of the view at the last update of the rows.</summary>
    float myPrePos, myVisibleLength;
    bool myDirty;

    public int Count => myCount;
    public bool Dragging => IsDragging;

    /// <summary>Whether the last row is loaded.</summary>
    public bool IsLastVisible => myEndIndex == myCount;

    // ---- changes made by the owner

    /// <summary>Sets the number of rows and shows the first ones, or the last ones if <see cref="myAlignBottom"/> is set.</summary>
    public void Init(int count)
    {
        Clear();
        myCount = count;
        myStartIndex = myEndIndex = myAlignBottom ? count : 0;
        ResetContent();
        if (myAlignBottom) LoadStart();
        else LoadEnd();
        FitContentSize(isInitial: true);
    }

    public void Clear()
    {
        while (myUsedItems.Count > 0) Release(myUsedItems.Count - 1);
        myStartIndex = myEndIndex = myCount = 0;
    }

    /// <summary>Updates the list after rows were added at the end.</summary>
    public void AddContentEnd(int count)
    {
        if (myCount == 0) Init(count);
        else myCount += count;
        myDirty = true;
    }

    /// <summary>Updates the list after its first rows were removed.</summary>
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

    /// <summary>Updates the list after a row was inserted.</summary>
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

    /// <summary>Updates the list after a row was removed.</summary>
    public void RemoveContent(int index)
    {
        if (myCount == 0) return;
        index = Math.Clamp(index, 0, myCount - 1);
        myCount--;
        if (index < myStartIndex) (myStartIndex, myEndIndex) = (myStartIndex - 1, myEndIndex - 1);
        else if (index < myEndIndex)
        {
            var slot = index - myStartIndex;
            MoveItems(slot + 1, myUsedItems[slot].Area!.Height + mySpacing);
            Release(slot);
            myEndIndex--;
            if (myUsedItems.Count == 0)
            {
                Init(myCount);
                return;
            }
        }
        Refill();
    }

    /// <summary>Changes the height of the view without moving the content at its lower edge.</summary>
    public void SetVisibleLength(float length)
    {
        ShiftContent(new(0, (ViewHeight - length) / 2));
        Obj.Area!.Height = length;
        Refill();
    }

    // ---- scrolling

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
        var moved = ContentY - myPrePos;
        var resized = myDirty || ViewHeight != myVisibleLength;
        if (myCount == 0 || moved == 0 && !resized) return;
        var (start, end) = (myStartIndex, myEndIndex);
        // During a drag, rows are only added, because a released one might be needed again immediately.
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
        myPrePos = ContentY;
        if (resized || (start, end) != (myStartIndex, myEndIndex)) FitContentSize();
    }

    // ---- visible range, in the space of the content

    float ViewHeight => Obj.Area!.Height;
    float ContentY => Content.Area!.AnchoredPosition.Y;
    float ViewTop => ViewHeight / 2 - ContentY;
    float ViewBottom => -ViewHeight / 2 - ContentY;

    static float Top(SceneObject item) => item.Area!.AnchoredPosition.Y + item.Area.Height / 2;
    static float Bottom(SceneObject item) => item.Area!.AnchoredPosition.Y - item.Area.Height / 2;

    /// <summary>Whether the first loaded row extends above the view, so that no earlier row is needed.</summary>
    bool IsStartOverVisible => myUsedItems is [var first, ..] && Top(first) > ViewTop;
    bool IsEndOverVisible => myUsedItems is [.., var last] && Bottom(last) < ViewBottom;

    /// <summary>Whether the first loaded row can be released, because it is outside the view and the others fill it.</summary>
    bool IsStartOutOfView => myUsedItems is [var first, .., var last]
        && Bottom(first) > ViewTop && Bottom(first) - Top(last) - mySpacing > ViewHeight;
    bool IsEndOutOfView => myUsedItems is [var first, .., var last]
        && Top(last) < ViewBottom && Top(first) + mySpacing - Top(last) > ViewHeight;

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

    /// <summary>Inserts a row among the loaded rows, and moves the following rows down.</summary>
    void InsertLoaded(int index)
    {
        var slot = index - myStartIndex;
        var top = slot == 0 ? Top(myUsedItems[0]) : Bottom(myUsedItems[slot - 1]) - mySpacing;
        var item = AddItem(slot, index);
        myEndIndex++;
        PlaceItem(item, top - item.Area!.Height / 2);
        MoveItems(slot + 1, -item.Area.Height - mySpacing);
    }

    SceneObject AddItem(int slot, int index)
    {
        if (!myCachedItems.TryDequeue(out var item)) item = UIUtils.Instantiate(myItemPrefab, Content);
        item.Active = true;
        myUsedItems.Insert(slot, item);
        OnFillData?.Invoke(item, index);
        return item;
    }

    void PlaceItem(SceneObject item, float y) =>
        item.Area!.AnchoredPosition = new(UIUtils.GetAlignmentOffset(myItemAlignment, Content.Area!.Width - item.Area.Width), y);

    void MoveItems(int from, float offset)
    {
        for (var i = from; i < myUsedItems.Count; i++) myUsedItems[i].Area!.AnchoredPosition += new Vector2(0, offset);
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

    void Release(int slot)
    {
        var item = myUsedItems[slot];
        myUsedItems.RemoveAt(slot);
        myCachedItems.Enqueue(item);
        item.Active = false;
    }

    // ---- size of the content

    /// <summary>Makes the content as high as the view and resets the scroll position.</summary>
    void ResetContent()
    {
        Content.Area!.Height = ViewHeight;
        ShiftContent(new(0, -ContentY));
        Velocity = Vector2.Zero;
        myPrePos = 0;
        myVisibleLength = ViewHeight;
        myDirty = false;
    }

    /// <summary>Fits the content to the loaded rows, without moving anything on the screen.</summary>
    /// <param name="isInitial">Whether the list has just been filled. Rows that don't fill the view then start at its top.</param>
    void FitContentSize(bool isInitial = false)
    {
        myVisibleLength = ViewHeight;
        myDirty = false;
        if (myUsedItems is not [var first, ..])
        {
            ResetContent();
            return;
        }
        var (top, bottom) = (Top(first) + mySpacing, Bottom(myUsedItems[^1]) - mySpacing);
        var isShort = myStartIndex == 0 && IsLastVisible && top - bottom < ViewHeight;
        if (isShort && isInitial)
        {
            if (myAlignBottom) MoveItems(0, ViewHeight - (top - bottom));
            return;
        }
        if (isShort) bottom = top - ViewHeight;
        if (myStartIndex > 0) top += Margin;
        if (myEndIndex < myCount) bottom -= Margin;
        var middle = (top + bottom) / 2;
        Content.Area!.Height = top - bottom;
        ShiftContent(new(0, middle));
        MoveItems(0, -middle);
        myPrePos += middle;
    }
}
