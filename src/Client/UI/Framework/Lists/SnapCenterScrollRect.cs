using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// A column of elements of which one always comes to rest in the middle of the view. Elements that hear pointers themselves need a
/// <see cref="DragSnapCenterElementUI"/>.
/// </summary>
public sealed class SnapCenterScrollRect : Component, INeedsArea, IBeginDrag, IDrag, IEndDrag, IPointerClick, IScroll
{
    /// <summary>Below this speed the person learns which element it is, and below the other the content rests.</summary>
    const float CenterEventSpeed = 10, RestSpeed = 1;

    /// <summary>Hears of the element that a person has brought to the middle.</summary>
    public Action<SceneObject>? OnCenter;

    /// <summary>Holds the elements.</summary>
    public SceneObject myContent;

    /// <summary>The view; its middle is where elements come to rest.</summary>
    public SceneObject myViewport;

    /// <summary>About how many seconds a glide takes.</summary>
    public float myElasticity = 0.1f;

    /// <summary>The share of its speed that a thrown list would keep after a second.</summary>
    public float myDecelerationRate = 0.135f;

    float myVelocity, myTargetPos, myPrevPosY, myContentStartPosition;
    bool myDragging;

    /// <summary>Whether a person has moved the list and waits for its answer, and whether he did so by a click.</summary>
    bool myListener, myClick;

    float Place
    {
        get => myContent.LocalPosition.Y;
        set => myContent.LocalPosition = new(myContent.LocalPosition.X, value, 0);
    }

    /// <summary>Brings an element to the middle, at once or gliding. <see cref="OnCenter"/> doesn't tell of it.</summary>
    public void CenterOn(int index, bool force)
    {
        Layout.ArrangeBelow(myContent);
        if (index >= 0 && index < myContent.Children.Count) myTargetPos = -myContent.Children[index].LocalPosition.Y;
        if (force) Place = myTargetPos;
    }

    // ---- what a person does

    public void DragStarted(PointerEvent pointer)
    {
        myContentStartPosition = Place;
        myDragging = true;
    }

    public void Dragged(PointerEvent pointer)
    {
        if (pointer.Button != 0) return;
        var y = myContentStartPosition + ToViewportY(pointer.Position) - ToViewportY(pointer.PressPosition);
        var back = CalculateOffset(y - Place);
        Place = y + back - RubberDelta(back, myViewport.Area!.Height);
    }

    public void DragEnded(PointerEvent pointer)
    {
        // Where the list would come to rest if nothing held it. Only upwards: a list thrown down stops at the next element.
        const float Step = 0.02f;
        var way = 0f;
        for (var speed = myVelocity; speed > 1; speed *= MathF.Pow(myDecelerationRate, Step)) way += speed * Step;
        if (myContent.Children.Count > 0) myTargetPos = -GetClosestTransform(-Place - way).LocalPosition.Y;
        (myDragging, myListener) = (false, true);
    }

    public void PointerClicked(PointerEvent pointer)
    {
        if (myDragging || pointer.Button != 0) return;
        (myListener, myClick) = (true, true);
        CenterOn(GetClosestIndex(ToViewportY(pointer.Position) - Place), false);
    }

    /// <summary>A notch of the wheel is a step to the next element.</summary>
    public void Scrolled(PointerEvent pointer)
    {
        (myListener, myClick) = (true, true);
        CenterOn(GetClosestIndex(-myTargetPos) - MathF.Sign(pointer.Scroll.Y), false);
    }

    /// <summary>Where a point of the screen lies above the middle of the view.</summary>
    float ToViewportY(Vector2 screen) => myViewport.ToLocal(Canvas.ToWorld(screen)).Y;

    // ---- gliding

    protected override void WhenStarted() => myPrevPosY = Place;
    protected override void WhenDisabled() => (myListener, myDragging) = (false, false);

    protected override void EachFrame()
    {
        if (Time.UnscaledDelta <= 0) return;
        if (myDragging)
        {
            var speed = (Place - myPrevPosY) / Time.UnscaledDelta;
            myVelocity = float.Lerp(myVelocity, speed, MathF.Min(Time.UnscaledDelta * 10, 1));
        }
        else Glide();
        myPrevPosY = Place;
    }

    void Glide()
    {
        var back = CalculateOffset(0);
        var goal = back == 0 || myClick ? myTargetPos : Place + back;
        var next = DampedSpring.Step(Place, goal, ref myVelocity, myElasticity, Time.UnscaledDelta);
        if (MathF.Abs(myVelocity) < CenterEventSpeed && myListener)
        {
            (myListener, myClick) = (false, false);
            if (myContent.Children.Count > 0) OnCenter?.Invoke(GetClosestTransform(-Place));
        }
        if (MathF.Abs(myVelocity) < RestSpeed) myVelocity = 0;
        else Place = next;
    }

    /// <summary>How far the content has to come back, after a move, for its first or last element to be in the middle.</summary>
    float CalculateOffset(float delta)
    {
        if (myContent.Children.Count == 0) return 0;
        var half = myContent.Area!.Height / 2;
        var y = Place + delta;
        var first = y + half - myContent.Children[0].Area!.Height / 2;
        var last = y - half + myContent.Children[^1].Area!.Height / 2;
        if (first < 0) return -first;
        return last > 0 ? -last : 0;
    }

    /// <summary>Beyond its ends the list follows less and less, and never by more than the view's height.</summary>
    public static float RubberDelta(float overStretching, float viewSize) =>
        (1 - 1 / (MathF.Abs(overStretching) * 0.55f / viewSize + 1)) * viewSize * (overStretching < 0 ? -1 : 1);

    /// <summary>The element nearest to a height in the content, the earlier one of two.</summary>
    int GetClosestIndex(float y)
    {
        var (closest, distance) = (0, float.MaxValue);
        for (var i = 0; i < myContent.Children.Count; i++)
        {
            var off = MathF.Abs(myContent.Children[i].LocalPosition.Y - y);
            if (off < distance) (closest, distance) = (i, off);
        }
        return closest;
    }

    SceneObject GetClosestTransform(float y) => myContent.Children[GetClosestIndex(y)];
}
