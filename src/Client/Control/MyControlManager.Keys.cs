using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Keyboard input of a match. Individual keys can be blocked.</summary>
partial class MyControlManager
{
    static readonly (Vector3 Dir, Key[] Keys)[] directions =
    [
        (-Space.Right, [Key.A, Key.Left]),
        (Space.Forward, [Key.W, Key.Up]),
        (Space.Right, [Key.D, Key.Right]),
        (-Space.Forward, [Key.S, Key.Down]),
    ];

    readonly HashSet<Key> myInterruptKeySet = [];

    /// <summary>Keys that were blocked in the frame in which they were pressed. Each still reports one release.</summary>
    readonly HashSet<Key> myInterruptKeyDownSet = [];

    static readonly Key[] buttonKeys = [Key.J, Key.K, Key.U, Key.H, Key.I];

    /// <summary>Held keys that act as on-screen buttons, in press order.</summary>
    readonly List<Key> heldKeys = [];

    /// <summary>Whether these keys were enabled in the last frame.</summary>
    bool buttonsEnabled;

    /// <summary>Players release the two keys of a diagonal one after the other, but rarely more than this many seconds apart.</summary>
    const double MaxReleaseGap = 0.08;

    Vector3 myPreKeyDir;
    double keyDirStartTime;

    /// <summary>The diagonal of which one key is still held, and for how many seconds both were held; null if there is none.</summary>
    (Vector3 Dir, double Seconds)? shortenedDiagonal;

    public bool IsMovingByKeys => myPreKeyDir != Vector3.Zero;

    /// <summary>The diagonal that the player held until a moment ago, while the second of its keys may be about to be released.</summary>
    Vector3? RecentDiagonal =>
        shortenedDiagonal is var (dir, seconds) && Time.UnscaledSeconds - keyDirStartTime <= Math.Min(MaxReleaseGap, seconds) ? dir : null;

    /// <summary>The running direction with which the player chooses a target; zero when standing. Releasing a diagonal chooses nothing.</summary>
    internal Vector3 ChoosingDir => RecentDiagonal is { } diagonal ? AdjustDirByCamera(diagonal) : myMoveDir;

    public void AddInterrputKey(Key key)
    {
        if (Input.WasPressed(key)) myInterruptKeyDownSet.Add(key);
        myInterruptKeySet.Add(key);
    }

    public void RemoveInterruptKey(Key key) => myInterruptKeySet.Remove(key);
    public void ClearInterruptKey() => myInterruptKeySet.Clear();

    public bool IsKeyDown(Key key) => !myInterruptKeySet.Contains(key) && Input.WasPressed(key);
    public bool IsKeyHeld(Key key) => !myInterruptKeySet.Contains(key) && Input.IsHeld(key);

    public bool IsKeyUp(Key key)
    {
        var owesRelease = myInterruptKeyDownSet.Remove(key);
        return owesRelease || !myInterruptKeySet.Contains(key) && Input.WasReleased(key);
    }

    public bool IsAnyKeyHeld(Key[] keys)
    {
        foreach (var key in keys)
            if (IsKeyHeld(key)) return true;
        return false;
    }

    void ReadKeys()
    {
        // Keys don't control the character while the player types or a window covers the match.
        var acceptsInput = !Focus.IsTyping && !WindowManager.Instance.HasCoveringWindow();
        ReadDirection(acceptsInput);
        var wereEnabled = buttonsEnabled;
        buttonsEnabled = acceptsInput && CanAct && !Input.LostFocus;
        if (!buttonsEnabled)
        {
            if (wereEnabled) CancelHeldInput();
            return;
        }
        foreach (var key in buttonKeys)
        {
            if (IsKeyUp(key) && heldKeys.Remove(key)) Release(key, canceled: false);
            if (IsKeyDown(key) && HasButton(key)) Press(key);
        }
    }

    /// <summary>Whether the local player's character can use its buttons, unless one of them is cooling down.</summary>
    public static bool CanAct => MeManager.MainCharacter?.myMoveAgent.CanBeMoved() == true;

    void ReadDirection(bool acceptsInput)
    {
        var sum = Vector3.Zero;
        if (acceptsInput)
            foreach (var (dir, keys) in directions)
                if (IsAnyKeyHeld(keys)) sum += dir;
        var direction = Space.NormalizeOrZero(sum);
        if (Vector3.Distance(direction, myPreKeyDir) <= 0.1f) return;
        // If the player has released both keys of a diagonal, turn back to it, so that the character attacks where it was running.
        if (direction == Vector3.Zero && RecentDiagonal is { } diagonal && MeManager.MainCharacter != null)
            Me.TryMove(AdjustDirByCamera(diagonal));
        var isShortened = myPreKeyDir is { X: not 0, Z: not 0 } && Vector3.Dot(direction, myPreKeyDir) > 0.1f;
        shortenedDiagonal = isShortened ? (myPreKeyDir, Time.UnscaledSeconds - keyDirStartTime) : null;
        (myPreKeyDir, keyDirStartTime) = (direction, Time.UnscaledSeconds);
        OnMove?.Invoke(AdjustDirByCamera(direction));
    }

    /// <summary>Whether the button of a key is available. Throwing works even if the settings hide its button.</summary>
    static bool HasButton(Key key) => SkillPanel.Instance is { Obj.ActiveInTree: true } panel && key switch
    {
        Key.J => panel.CanThrow,
        Key.K => panel.myBtnB.Obj.Active,
        Key.I => panel.myBtnC.Obj.Active,
        Key.H => panel.myCharacterSkillBtn.Obj.Active,
        _ => panel.GetSkillButton(1)?.Obj.Active == true,
    };

    void Press(Key key)
    {
        heldKeys.Add(key);
        // Close the popover, so that it doesn't cover the fight.
        Popover.Open?.Close();
        if (GetIndicatorButton(key) is { } button) SkillPanel.Instance!.ShowTargetIndicator(button);
        switch (key)
        {
            case Key.J: OnBtnADown?.Invoke(null); break;
            case Key.K: (IsAimMode ? OnBtnAimAttackDown : OnBtnBDown)?.Invoke(null); break;
            case Key.I: OnBtnCDown?.Invoke(null); break;
            default: OnSkillDown?.Invoke(null, GetSkillIndex(key)); break;
        }
    }

    void Release(Key key, bool canceled)
    {
        if (GetIndicatorButton(key) is { } button) IndicateManager.Instance?.HideIndicate(force: canceled, button);
        if (key is Key.J or Key.K && IsAimMode)
        {
            // One key shoots, the other stops aiming.
            var shoots = key == Key.K && !canceled;
            (shoots ? OnBtnAimAttackUp : OnBtnAimExit)?.Invoke(null);
            return;
        }
        switch (key)
        {
            case Key.J: OnBtnAUp?.Invoke(null, canceled); break;
            case Key.K: OnBtnBUp?.Invoke(null, canceled); break;
            case Key.I: OnBtnCUp?.Invoke(null); break;
            default: OnSkillUp?.Invoke(null, GetSkillIndex(key), false, canceled); break;
        }
    }

    static int GetSkillIndex(Key key) => key == Key.H ? 0 : 1;

    /// <summary>Returns the button whose indicator appears while the key is held, or null.</summary>
    static DragSkillButton? GetIndicatorButton(Key key) => key switch
    {
        Key.J => SkillPanel.Instance?.myBtnA,
        Key.K => SkillPanel.Instance?.myBtnB,
        Key.I => null,
        _ => SkillPanel.Instance?.GetSkillButton(GetSkillIndex(key))?.myButton,
    };

    /// <summary>Cancels everything that is held, by key or on the screen.</summary>
    /// <returns>Whether anything was held.</returns>
    public bool CancelHeldInput()
    {
        var isHeld = heldKeys.Count > 0;
        while (heldKeys.Count > 0)
        {
            var last = heldKeys[^1];
            heldKeys.RemoveAt(heldKeys.Count - 1);
            if (MeManager.MainCharacter != null) Release(last, canceled: true);
        }
        return SkillPanel.Instance?.CancelHeldButtons() == true || isHeld;
    }

    /// <summary>Whether the character aims a weapon, which changes what the attack key does.</summary>
    static bool IsAimMode => MeManager.MainCharacter!.myActionAgent.IsCurrentActionType(MyActionType.Aim);
}
