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

    Vector3 myPreKeyDir;

    public bool IsMovingByKeys => myPreKeyDir != Vector3.Zero;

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
        buttonsEnabled = acceptsInput && !Input.LostFocus;
        if (!buttonsEnabled)
        {
            if (wereEnabled) CancelHeldInput();
            return;
        }
        foreach (var key in buttonKeys)
        {
            if (IsKeyUp(key) && heldKeys.Remove(key)) Release(key, canceled: false);
            if (IsKeyDown(key)) Press(key);
        }
    }

    void ReadDirection(bool acceptsInput)
    {
        var sum = Vector3.Zero;
        if (acceptsInput)
            foreach (var (dir, keys) in directions)
                if (IsAnyKeyHeld(keys)) sum += dir;
        var direction = Space.NormalizeOrZero(sum);
        if (Vector3.Distance(direction, myPreKeyDir) <= 0.1f) return;
        myPreKeyDir = direction;
        OnMove?.Invoke(AdjustDirByCamera(direction));
    }

    void Press(Key key)
    {
        heldKeys.Add(key);
        // Close the popover, so that it doesn't cover the fight.
        Popover.Open?.Close();
        if (GetIndicatorButton(key) is { } button) SkillPanel.Instance!.ShowIndicateDelay(button);
        switch (key)
        {
            case Key.J: OnBtnADown?.Invoke(null); break;
            case Key.K when MeManager.MainCharacter != null: (IsAimMode ? OnBtnAimAttackDown : OnBtnBDown)?.Invoke(null); break;
            case Key.U: OnSkillDown?.Invoke(null, 1); break;
            case Key.H: OnSkillDown?.Invoke(null, 0); break;
            case Key.I: OnBtnCDown?.Invoke(null); break;
        }
    }

    void Release(Key key, bool canceled)
    {
        // The key that switches weapons has no indicator.
        if (key != Key.I) HideIndicator(canceled);
        switch (key)
        {
            case Key.J: OnBtnAUp?.Invoke(null, canceled); break;
            case Key.K when MeManager.MainCharacter == null: break;
            case Key.K when IsAimMode: (canceled ? OnBtnAimExit : OnBtnAimAttackUp)?.Invoke(null); break;
            case Key.K: OnBtnBUp?.Invoke(null, canceled); break;
            case Key.U: OnSkillUp?.Invoke(null, 1, false, canceled); break;
            case Key.H: OnSkillUp?.Invoke(null, 0, false, canceled); break;
            case Key.I: OnBtnCUp?.Invoke(null); break;
        }
    }

    /// <summary>Hides the indicator of a released key. If another key is still held, its indicator appears instead.</summary>
    void HideIndicator(bool canceled)
    {
        IndicateManager.Instance?.HideIndicate(force: canceled);
        if (!canceled && heldKeys.Select(GetIndicatorButton).LastOrDefault(static button => button != null) is { } button)
            SkillPanel.Instance!.ShowIndicateDelay(button);
    }

    /// <summary>Returns the button whose indicator appears while the key is held, or null if the button isn't available.</summary>
    static DragSkillButton? GetIndicatorButton(Key key)
    {
        if (SkillPanel.Instance is not { myNormalBtnParent.ActiveInTree: true } panel) return null;
        if (key == Key.J) return panel.CanThrow ? panel.myBtnA : null;
        var button = key switch
        {
            Key.K => panel.myBtnB,
            Key.U => panel.GetSkillButton(1)?.myButton,
            Key.H => panel.GetSkillButton(0)?.myButton,
            _ => null,
        };
        return button?.Obj.ActiveInTree == true ? button : null;
    }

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
