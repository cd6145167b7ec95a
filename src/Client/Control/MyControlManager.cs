using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Receives all input that controls the player's character: sticks, buttons and keys raise its events, and its own handlers turn them into
/// commands. Other code can subscribe too, or replace the handlers. Runs before everything that moves, so that input has an effect in the
/// same frame.
/// </summary>
[StartOrder(HudOrder.Control)]
public sealed partial class MyControlManager : Component
{
    public delegate void MoveDel(Vector3 dir);

    readonly Throttle
        moveThrottle = new(static dir => Me.TryMove(dir)),
        turnThrottle = new(static dir => Me.TryTurn(dir)),
        secondaryMoveThrottle = new(static dir => Me.SecondaryMove(dir));

    /// <summary>Minimum number of seconds between two requests.</summary>
    public float myMoveInterval = 0.1f, myTurnInterval = 0.1f;

    /// <summary>How far the aim moves for each unit that the finger moves.</summary>
    public float myAimScale = 0.05f;

    public static MyControlManager? Instance { get; private set; }

    // Directions are unit vectors; zero means that the input has ended.
    public event MoveDel? OnMove, OnTurn;
#pragma warning disable CS0067 // a second stick would raise it
    public event MoveDel? OnSecondaryMove;
#pragma warning restore CS0067
    public event Action? OnSecondaryMoveEnd;

    // A throws, B attacks, C switches to the other weapon. The pointer is null for keys. The bool says whether the press was cancelled.
    public event Action<PointerEvent?>? OnBtnADown, OnBtnBDown, OnBtnCDown, OnBtnCUp, OnBtnBDrag, OnBtnActionUp, OnBtnActionDown;
    public event Action<PointerEvent?>? OnBtnAimAttackDown, OnBtnAimAttackUp, OnBtnAimExit;
    public event Action<PointerEvent?, bool>? OnBtnAUp, OnBtnBUp;

    /// <summary>Arguments: the pointer, the skill's index, whether its button was dragged, and whether the press was cancelled.</summary>
    public event Action<PointerEvent?, int, bool, bool>? OnSkillUp;
    public event Action<PointerEvent?, int>? OnSkillDown;
    public event Action<Vector3, int>? OnSkillDrag;

    /// <summary>Direction in which the player moves; zero when standing.</summary>
    public Vector3 myMoveDir { get; private set; }

    static MeManager Me => MeManager.Instance;

    protected override void WhenCreated()
    {
        Instance = this;
        WindowManager.Instance.CancelHeldInput = CancelInputOrAim;
        OnMove += ControlManager_OnMove;
        OnTurn += MyControlManager_OnTurn;
        OnSecondaryMove += ControlManager_OnSecondaryMove;
        OnSecondaryMoveEnd += ControlManager_OnSecondaryMoveEnd;
        AddBtnEvent();
        OnBtnActionDown += MyControlManager_OnBtnActionDown;
        OnBtnActionUp += MyControlManager_OnBtnActionUp;
        OnSkillUp += MyControlManager_OnSkillUp;
        OnSkillDown += MyControlManager_OnSkillDown;
        OnSkillDrag += MyControlManager_OnSkillDrag;
        OnBtnAimExit += ControlManager_OnBtnAimExit;
        OnBtnAimAttackDown += ControlManager_OnBtnAimAttackDown;
        OnBtnAimAttackUp += ControlManager_OnBtnAimAttackUp;
    }

    protected override void WhenStarted()
    {
        if (JoyStickMoveMsg.Instance is { } stick)
        {
            this.Listen(stick, nameof(stick.OnMove), StickMoved);
            this.Listen(stick, nameof(stick.OnStop), StickStopped);
            this.Listen(stick, nameof(stick.OnSecondaryMoveEnd), SecondaryMoveEnded);
        }
        if (JoystickTurnMsg.Instance is { } turn)
        {
            this.Listen(turn, nameof(turn.OnTurn), TurnStickMoved);
            this.Listen(turn, nameof(turn.OnTurnEnd), TurnStickStopped);
        }
        if (SkillPanel.Instance is { } panel) ForwardPanelEvents(panel);
    }

    protected override void WhenDestroyed()
    {
        if (Instance != this) return;
        Instance = null;
        WindowManager.Instance.CancelHeldInput = null;
    }

    /// <summary>Cancels held input or aiming. The Escape key does this before it closes any window.</summary>
    bool CancelInputOrAim()
    {
        if (CancelHeldInput()) return true;
        if (MeManager.MainCharacter == null || !IsAimMode) return false;
        OnBtnAimExit?.Invoke(null);
        return true;
    }

    void StickMoved(Vector3 offset) => OnMove?.Invoke(AdjustDirByCamera(Space.NormalizeOrZero(offset)));

    /// <summary>Stops the character. If the player also holds keys for walking, these take effect again immediately.</summary>
    void StickStopped()
    {
        OnMove?.Invoke(Vector3.Zero);
        myPreKeyDir = Vector3.Zero;
    }

    void SecondaryMoveEnded() => OnSecondaryMoveEnd?.Invoke();
    void TurnStickMoved(Vector3 offset) => OnTurn?.Invoke(AdjustDirByCamera(Space.NormalizeOrZero(offset)));
    void TurnStickStopped() => OnTurn?.Invoke(Vector3.Zero);

    protected override void EachFrame()
    {
        if (MeManager.MainCharacter != null)
        {
            moveThrottle.Step(myMoveInterval);
            turnThrottle.Step(myTurnInterval);
            secondaryMoveThrottle.Step(myMoveInterval);
            AutoSwitchWeapon();
        }
        ReadKeys();
    }

    // ---- directions

    /// <summary>Converts a direction on the screen to one in the world.</summary>
    public Vector3 AdjustDirByCamera(Vector3 dir)
    {
        var yaw = FollowCameraController.Instance?.mySetting.yaw ?? 0;
        return yaw == 0 ? dir : Space.Rotate(Space.Rotation(0, yaw, 0), dir);
    }

    /// <summary>
    /// Returns the direction in which the character attacks: its running direction if it turns quickly, otherwise the direction that it
    /// faces.
    /// </summary>
    public Quaternion GetCurRotation()
    {
        var agent = MeManager.MainCharacter!.myMoveAgent;
        return agent.IsImmediateTurn() && myMoveDir != Vector3.Zero ? Space.LookAlong(myMoveDir) : agent.GetCharacterRotation();
    }

    /// <summary>
    /// Returns the dragged direction of a press, or the direction of the character's attacks if the button wasn't dragged.
    /// </summary>
    public Quaternion GetCurRotation(PointerEvent? pointer, bool isDrag)
    {
        var dragged = isDrag && pointer != null ? Space.NormalizeOrZero(JoystickTurnMsg.GetDragOffset(pointer)) : Vector3.Zero;
        return dragged == Vector3.Zero ? GetCurRotation() : Space.LookAlong(AdjustDirByCamera(dragged));
    }

    void ControlManager_OnMove(Vector3 dir)
    {
        if (MeManager.MainCharacter == null) return;
        myMoveDir = dir;
        if (IsZero(dir))
        {
            moveThrottle.Cancel();
            Me.Stop();
        }
        else moveThrottle.Submit(dir, myMoveInterval);
    }

    void MyControlManager_OnTurn(Vector3 dir)
    {
        if (MeManager.MainCharacter == null) return;
        if (IsZero(dir))
        {
            turnThrottle.Cancel();
            Me.StopTurn();
        }
        else turnThrottle.Submit(dir, myTurnInterval);
    }

    void ControlManager_OnSecondaryMove(Vector3 dir)
    {
        if (MeManager.MainCharacter == null) return;
        myMoveDir = dir;
        secondaryMoveThrottle.Submit(dir, myMoveInterval);
    }

    void ControlManager_OnSecondaryMoveEnd()
    {
        if (MeManager.MainCharacter == null) return;
        Me.SecondaryMoveEnd();
        secondaryMoveThrottle.Cancel();
    }

    static bool IsZero(Vector3 dir) => dir.LengthSquared() < 1e-10f;
}
