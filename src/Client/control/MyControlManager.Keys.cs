/*
 * Translates keys into the events that the buttons on the screen raise too, with null for the
 * pointer, so the handlers needn't know the source. ReadKeys asks through IsKeyDown, IsKeyHeld and
 * IsKeyUp, which leave out blocked keys. A key blocked in the frame of its press still reports one
 * release, so that what the press began can end.
 */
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
        (-Space.Right, [Key.A, Key.Left]), (Space.Forward, [Key.W, Key.Up]), (Space.Right, [Key.D, Key.Right]), (-Space.Forward, [Key.S, Key.Down]),
    ];

    /// <summary>
    /// A key in here counts as neither pressed nor held.
    /// </summary>
    readonly HashSet<Key> myInterruptKeySet = [];

    /// <summary>Keys that were blocked in the frame of their press. Each owes one release.</summary>
    readonly HashSet<Key> myInterruptKeyDownSet = [];

    /// <summary>
    /// Kept as it was before the turn by the camera, so turning the camera alone doesn't raise
    /// OnMove.
    /// </summary>
    Vector3 myPreKeyDir;

    public void AddInterrputKey(Key key)
    {
        // The press may already have been passed on in this frame, so its release is noted as
        // owed.
        if (Input.WasPressed(key)) myInterruptKeyDownSet.Add(key);
        myInterruptKeySet.Add(key);
    }

    public void RemoveInterruptKey(Key key) => myInterruptKeySet.Remove(key);
    public void ClearInterruptKey() => myInterruptKeySet.Clear();

    public bool IsKeyDown(Key key) => !myInterruptKeySet.Contains(key) && Input.WasPressed(key);
    public bool IsKeyHeld(Key key) => !myInterruptKeySet.Contains(key) && Input.IsHeld(key);
    /// <summary>
    /// The owed release comes first and is used up by the asking: the next query gets true, even if
    /// the key is still down, and later ones don't.
    /// </summary>
    public bool IsKeyUp(Key key) => myInterruptKeyDownSet.Remove(key) || !myInterruptKeySet.Contains(key) && Input.WasReleased(key);

    public bool IsAnyKeyHeld(Key[] keys)
    {
        foreach (var key in keys)
            if (IsKeyHeld(key)) return true;
        return false;
    }

    void ReadKeys()
    {
        var sum = Vector3.Zero;
        // Opposite keys cancel out, and two neighbouring ones give the diagonal.
        foreach (var (dir, keys) in directions)
            if (IsAnyKeyHeld(keys)) sum += dir;
        var held = Space.Normal(sum);
        // Tells of changes only. From W to W with D the direction moves by about 0.77, well above
        // the limit.
        if (Vector3.Distance(held, myPreKeyDir) > 0.1f)
        {
            myPreKeyDir = held;
            OnMove?.Invoke(AdjustDirByCamera(held));
        }

        if (IsKeyDown(Key.J)) OnBtnADown?.Invoke(null);
        if (IsKeyUp(Key.J))
        {
            // IsAimMode needs a character, so the test for null has to stand before it.
            if (MeManager.MainCharacter != null && IsAimMode) OnBtnAimExit?.Invoke(null);
            else OnBtnAUp?.Invoke(null, false);
        }
        if (IsKeyDown(Key.K) && MeManager.MainCharacter != null) (IsAimMode ? OnBtnAimAttackDown : OnBtnBDown)?.Invoke(null);
        if (IsKeyUp(Key.K) && MeManager.MainCharacter != null)
        {
            if (IsAimMode) OnBtnAimAttackUp?.Invoke(null);
            else OnBtnBUp?.Invoke(null, false);
        }
        ReadSkill(Key.U, 1);
        ReadSkill(Key.H, 0);
        if (IsKeyDown(Key.I)) OnBtnCDown?.Invoke(null);
        if (IsKeyUp(Key.I)) OnBtnCUp?.Invoke(null);
    }

    void ReadSkill(Key key, int skillIndex)
    {
        // The release is read before the press, so if both fall into one frame the old press ends
        // before the new one begins.
        if (IsKeyUp(key)) OnSkillUp?.Invoke(null, skillIndex, false, false);
        if (IsKeyDown(key)) OnSkillDown?.Invoke(null, skillIndex);
    }

    /// <summary>Whether the character aims a weapon for which the attack has another meaning.</summary>
    static bool IsAimMode => MeManager.MainCharacter!.myActionAgent.IsCurrentActionType(MyActionType.Aim);
}
