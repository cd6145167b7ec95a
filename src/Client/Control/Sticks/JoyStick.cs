using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// The joystick on the screen. It moves to where the finger touches down and reports the finger's offset from its centre.
/// </summary>
public sealed class JoyStick : Component, IPointerDown, IPointerUp, IDrag
{
    const int FollowMode = 1;

    public SceneObject
        myBackground, // the base
        myButton, // the knob
        myDirection; // the mark that shows the direction

    /// <summary>Resting position of the base.</summary>
    public SceneObject myDefaultPos;

    /// <summary>Maximum distance of the knob from the centre.</summary>
    public float myRadiusView = 80;

    /// <summary>Distance from which the base follows the finger, depending on the type of joystick.</summary>
    public float myFixedRadius = 100000, myDynamicRadius = 160;

    public event Action<SceneObject>? OnJoyStickStart, OnJoyStickEnd;

    /// <summary>Raised with the finger's offset from the centre, which may be longer than the joystick's radius.</summary>
    public event Action<SceneObject, Vector2>? OnJoyStick;

    public float myRadius { get; private set; } = 160;
    public bool myDown { get; private set; }

    protected override void WhenCreated()
    {
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), SettingChanged);
        SettingChanged(SettingManager.JOYSTICK);
    }

    protected override void WhenDisabled()
    {
        if (myDown) PointerReleased(new PointerEvent());
    }

    void SettingChanged(string key)
    {
        if (key != SettingManager.JOYSTICK) return;
        myRadius = SettingManager.Instance.Joystick == JoystickType.FIXED ? myFixedRadius : myDynamicRadius;
    }

    /// <summary>Returns the position of a pointer on an element, relative to the element's pivot.</summary>
    internal static Vector2 GetLocalPoint(SceneObject element, PointerEvent pointer)
    {
        var point = element.ToLocal(Canvas.ToWorld(pointer.Position));
        return new(point.X, point.Y);
    }

    internal static Vector2 ClampToRadius(Vector2 offset, float radius) =>
        offset.Length() > radius ? Vector2.Normalize(offset) * radius : offset;

    public void PointerPressed(PointerEvent pointer)
    {
        myDown = true;
        myBackground.LocalPosition = new(GetLocalPoint(Obj, pointer), 0);
        myButton.LocalPosition = Vector3.Zero;
        OnJoyStickStart?.Invoke(Obj);
    }

    public void Dragged(PointerEvent pointer) => DragButton(GetLocalPoint(myBackground, pointer), true);

    public void PointerReleased(PointerEvent pointer)
    {
        myDown = false;
        myBackground.Position = myDefaultPos.Position;
        DragButton(Vector2.Zero, false);
        myDirection.Active = false;
        OnJoyStickEnd?.Invoke(Obj);
    }

    public void DragButton(Vector2 offset, bool report)
    {
        myButton.LocalPosition = new(ClampToRadius(offset, myRadiusView), 0);
        if (offset.Length() <= myRadius)
        {
            myDirection.Active = true;
            myDirection.LocalAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(offset.Y, offset.X)));
        }
        else if (MySettingManager.Instance.JoyStickMode == FollowMode) Follow(offset, offset - ClampToRadius(offset, myRadius));
        if (report) FireEvent(offset);
    }

    public void FireEvent(Vector2 offset) => OnJoyStick?.Invoke(Obj, offset);

    /// <summary>Moves the base until the finger is on its edge, within the joystick's own area.</summary>
    void Follow(Vector2 offset, Vector2 delta)
    {
        var position = myBackground.LocalPosition;
        var area = Obj.Area!;
        var x = Towards(position.X, delta.X, offset.X, area.Min.X, area.Max.X);
        var y = Towards(position.Y, delta.Y, offset.Y, area.Min.Y, area.Max.Y);
        myBackground.LocalPosition = new(x, y, position.Z);

        float Towards(float from, float by, float side, float min, float max) => side > 0
            ? MathF.Max(from, MathF.Min(from + by, max - myRadius))
            : MathF.Min(from, MathF.Max(from + by, min + myRadius));
    }
}
