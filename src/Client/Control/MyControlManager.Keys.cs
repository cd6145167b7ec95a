using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The keyboard in a match. Single keys can be blocked.</summary>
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

    /// <summary>Keys that were blocked in the frame of their press. Each owes one release.</summary>
    readonly HashSet<Key> myInterruptKeyDownSet = [];

    static readonly Key[] buttonKeys = [Key.J, Key.K, Key.U, Key.H, Key.I];

    /// <summary>Keys of buttons that are down, the last press last.</summary>
    readonly List<Key> heldKeys = [];

    /// <summary>Whether the buttons could do anything in the last frame.</summary>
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
        // Whoever writes, or has a window before him, doesn't play.
        var plays = !Focus.IsTyping && !WindowManager.Instance.HasCoveringWindow();
        ReadDirection(plays);
        var wasFree = buttonsEnabled;
        buttonsEnabled = plays && CanAct && !Input.LostFocus;
        if (!buttonsEnabled)
        {
            if (wasFree) CancelHeldInput();
            return;
        }
        foreach (var key in buttonKeys)
        {
            if (IsKeyUp(key) && heldKeys.Remove(key)) Release(key, canceled: false);
            if (IsKeyDown(key) && HasButton(key)) Press(key);
        }
    }

    static bool CanAct => MeManager.MainCharacter?.myActionAgent is { } deeds
        && !deeds.IsCurrentActionType(MyActionType.Die) && !deeds.IsCurrentActionType(MyActionType.Catched);

    void ReadDirection(bool plays)
    {
        var sum = Vector3.Zero;
        if (plays)
            foreach (var (dir, keys) in directions)
                if (IsAnyKeyHeld(keys)) sum += dir;
        var now = Space.Normal(sum);
        if (Vector3.Distance(now, myPreKeyDir) <= 0.1f) return;
        myPreKeyDir = now;
        OnMove?.Invoke(AdjustDirByCamera(now));
    }

    /// <summary>
    /// A key does nothing as long as its button isn't there. Only the throw can do without it: the settings may hide that.
    /// </summary>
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
        // Whoever fights on has no use for a small panel that lies over the fight.
        Popover.Open?.Close();
        if (ButtonOf(key) is { } button) SkillPanel.Instance!.ShowTargetIndicator(button);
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
        if (ButtonOf(key) is { } button) IndicateManager.Instance?.HideIndicate(force: canceled, button);
        if (key is Key.J or Key.K && IsAimMode)
        {
            // One shoots, the other puts the weapon down.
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

    /// <summary>The button that shows a mark when it is held.</summary>
    static DragSkillButton? ButtonOf(Key key) => key switch
    {
        Key.J => SkillPanel.Instance?.myBtnA,
        Key.K => SkillPanel.Instance?.myBtnB,
        Key.I => null,
        _ => SkillPanel.Instance?.GetSkillButton(GetSkillIndex(key))?.myButton,
    };

    /// <summary>Lets go of all that is held, by key or on the screen, and nothing comes of it.</summary>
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

    /// <summary>Whether the character aims a weapon for which the attack has another meaning.</summary>
    static bool IsAimMode => MeManager.MainCharacter!.myActionAgent.IsCurrentActionType(MyActionType.Aim);
}
