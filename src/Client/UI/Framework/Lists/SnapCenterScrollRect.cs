using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Vertical list that always comes to rest with one of its elements in the middle of the view. Elements that handle pointer events
/// themselves need a <see cref="DragSnapCenterElementUI"/>.
/// </summary>
public sealed class SnapCenterScrollRect : Component, INeedsArea, IBeginDrag, IDrag, IEndDrag, IPointerClick, IScroll
{
    const float
        CentreEventSpeed = 10, // Below this speed, OnCenter is called.
        RestSpeed = 1; // Below this speed, the content stops.

    /// <summary>Called with the element that the user has moved to the middle.</summary>
    public Action<SceneObject>? OnCenter;

    /// <summary>Parent of the elements.</summary>
    public SceneObject myContent;

    /// <summary>The visible area. Elements come to rest in its middle.</summary>
    public SceneObject myViewport;

    /// <summary>Approximate time that the content takes to reach its target, in seconds.</summary>
    public float myElasticity = 0.1f;

    /// <summary>Fraction of its speed that a released list would keep after a second. Only used to predict where it would stop.</summary>
    public float myDecelerationRate = 0.135f;

    float myVelocity, myTargetPos, myPrevPosY, myContentStartPosition;
    bool myDragging;

    bool
        myListener, // The user has moved the list, so OnCenter must be called when it slows down.
        myClick; // The user has clicked or turned the wheel instead of dragging.

    float ContentY
    {
        get => myContent.LocalPosition.Y;
        set => myContent.LocalPosition = new(myContent.LocalPosition.X, value, 0);
    }

    /// <summary>Moves an element to the middle, immediately or gradually. This alone doesn't call <see cref="OnCenter"/>.</summary>
    public void CenterOn(int index, bool force)
    {
        Layout.ArrangeBelow(myContent);
        if (index >= 0 && index < myContent.Children.Count) myTargetPos = -myContent.Children[index].LocalPosition.Y;
        if (force) ContentY = myTargetPos;
    }

    // ---- user input

    public void DragStarted(PointerEvent pointer)
    {
        myContentStartPosition = ContentY;
        myDragging = true;
    }

    public void Dragged(PointerEvent pointer)
    {
        if (pointer.Button != 0) return;
        var y = myContentStartPosition + ToViewportY(pointer.Position) - ToViewportY(pointer.PressPosition);
        var correction = CalculateOffset(y - ContentY);
        ContentY = y + correction - RubberDelta(correction, myViewport.Area!.Height);
    }

    public void DragEnded(PointerEvent pointer)
    {
        // Predict where the list would stop. Only an upward movement coasts; a downward one ends at the nearest element.
        const float Step = 0.02f;
        var distance = 0f;
        for (var speed = myVelocity; speed > 1; speed *= MathF.Pow(myDecelerationRate, Step)) distance += speed * Step;
        if (myContent.Children.Count > 0) myTargetPos = -GetClosestTransform(-ContentY - distance).LocalPosition.Y;
        (myDragging, myListener) = (false, true);
    }

    public void PointerClicked(PointerEvent pointer)
    {
        if (myDragging || pointer.Button != 0) return;
        (myListener, myClick) = (true, true);
        CenterOn(GetClosestIndex(ToViewportY(pointer.Position) - ContentY), false);
    }

    /// <summary>Moves to the next element with each notch of the wheel.</summary>
    public void Scrolled(PointerEvent pointer)
    {
        (myListener, myClick) = (true, true);
        CenterOn(GetClosestIndex(-myTargetPos) - MathF.Sign(pointer.Scroll.Y), false);
    }

    /// <summary>Returns the height of a screen point above the middle of the view.</summary>
    float ToViewportY(Vector2 screen) => myViewport.ToLocal(Canvas.ToWorld(screen)).Y;

    // ---- movement to the target

    protected override void WhenStarted() => myPrevPosY = ContentY;
    protected override void WhenDisabled() => (myListener, myDragging) = (false, false);

    protected override void EachFrame()
    {
        if (Time.UnscaledDelta <= 0) return;
        if (myDragging)
        {
            var speed = (ContentY - myPrevPosY) / Time.UnscaledDelta;
            myVelocity = float.Lerp(myVelocity, speed, MathF.Min(Time.UnscaledDelta * 10, 1));
        }
        else Glide();
        myPrevPosY = ContentY;
    }

    void Glide()
    {
        var correction = CalculateOffset(0);
        var target = correction == 0 || myClick ? myTargetPos : ContentY + correction;
        var next = DampedSpring.Step(ContentY, target, ref myVelocity, myElasticity, Time.UnscaledDelta);
        if (MathF.Abs(myVelocity) < CentreEventSpeed && myListener)
        {
            (myListener, myClick) = (false, false);
            if (myContent.Children.Count > 0) OnCenter?.Invoke(GetClosestTransform(-ContentY));
        }
        if (MathF.Abs(myVelocity) < RestSpeed) myVelocity = 0;
        else ContentY = next;
    }

    /// <summary>
    /// Returns how far the content would have to move back into its range after a movement by <paramref name="delta"/>; 0 if it stays
    /// inside. The range ends where the first or last element is in the middle.
    /// </summary>
    float CalculateOffset(float delta)
    {
        if (myContent.Children.Count == 0) return 0;
        var half = myContent.Area!.Height / 2;
        var y = ContentY + delta;
        var first = y + half - myContent.Children[0].Area!.Height / 2;
        var last = y - half + myContent.Children[^1].Area!.Height / 2;
        if (first < 0) return -first;
        return last > 0 ? -last : 0;
    }

    /// <summary>Returns how far the list follows a drag beyond its end: less and less, and at most by the height of the view.</summary>
    public static float RubberDelta(float overStretching, float viewSize) =>
        (1 - 1 / (MathF.Abs(overStretching) * 0.55f / viewSize + 1)) * viewSize * (overStretching < 0 ? -1 : 1);

    /// <summary>Returns the index of the element nearest to a height in the content, or the first of two that are equally near.</summary>
    int GetClosestIndex(float y)
    {
        var (closest, minDistance) = (0, float.MaxValue);
        for (var i = 0; i < myContent.Children.Count; i++)
        {
            var distance = MathF.Abs(myContent.Children[i].LocalPosition.Y - y);
            if (distance < minDistance) (closest, minDistance) = (i, distance);
        }
        return closest;
    }

    SceneObject GetClosestTransform(float y) => myContent.Children[GetClosestIndex(y)];
}
