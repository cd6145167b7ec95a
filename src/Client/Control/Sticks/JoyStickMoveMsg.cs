/*
 * Turns the raw offsets of a joystick into start, move and stop events, plus a secondary move for
 * far drags. The joystick's start, drag and end events drive it, and the state kept between drags
 * makes threshold crossings raise events once rather than on each drag. MyControlManager listens
 * to the results and normalizes the directions.
 */
using System.Numerics;
using Engine;

namespace Client;

/// <summary>Reports when and where the player moves with the joystick. Directions are (right, 0, up) on the screen.</summary>
public sealed class JoyStickMoveMsg : Component
{
    bool myStarted;

    public JoyStick myJoyStick;

    /// <summary>Distance from which the joystick starts the secondary move; 0 for never.</summary>
    public float mySecondaryMoveRange;

    /// <summary>Radius of the dead zone.</summary>
    public float myStartRadius = 10;

    public UIEffectList? mySecondaryEffect;

    public static JoyStickMoveMsg? Instance { get; private set; }

    public event Action? OnStart, OnStop, OnSecondaryMoveStart, OnSecondaryMoveEnd;
    public event Action<Vector3>? OnMove;

    public bool SecondaryMove { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        myJoyStick.OnJoyStickStart += _ =>
        {
            SecondaryMove = false;
            OnStart?.Invoke();
        };
        myJoyStick.OnJoyStick += Moved;
        myJoyStick.OnJoyStickEnd += _ =>
        {
            // The joystick reports no offset on release, so both ends are raised here, the
            // secondary one first.
            EndSecondary();
            OnStop?.Invoke();
        };
    }

    protected override void WhenDestroyed()
    {
        // A newer instance may have registered itself already and must stay registered.
        if (Instance == this) Instance = null;
    }

    void Moved(SceneObject stick, Vector2 offset)
    {
        var length = offset.Length();
        // The edge belongs to the dead zone: with radius 10, offset (6, 8) still counts as no
        // movement.
        if (length <= myStartRadius)
        {
            if (!myStarted) return;
            myStarted = false;
            OnStop?.Invoke();
            return;
        }
        if (!myStarted)
        {
            myStarted = true;
            OnStart?.Invoke();
        }
        OnMove?.Invoke(new(offset.X, 0, offset.Y));
        if (mySecondaryMoveRange <= 0) return;
        // At exactly the range the state is kept: with range 100, 101 starts the secondary move,
        // 100 changes nothing and 99 ends it.
        if (!SecondaryMove && length > mySecondaryMoveRange)
        {
            mySecondaryEffect?.PlayForward();
            SecondaryMove = true;
            OnSecondaryMoveStart?.Invoke();
        }
        else if (length < mySecondaryMoveRange) EndSecondary();
    }

    void EndSecondary()
    {
        if (!SecondaryMove) return;
        mySecondaryEffect?.PlayReverse();
        SecondaryMove = false;
        OnSecondaryMoveEnd?.Invoke();
    }
}
