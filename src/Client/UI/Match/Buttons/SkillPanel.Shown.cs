using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Decides which buttons are visible, depending on the character's abilities, the player's unlocked functions, and temporary hiding. Visible
/// buttons are grey while the character can't use them.
/// </summary>
partial class SkillPanel
{
    /// <summary>
    /// What can prevent a character in play from using its buttons. Its own attacks and short pushes aren't included, because the server
    /// retries presses until they end.
    /// </summary>
    static readonly MyActionType[] hindrances =
    [
        MyActionType.Stun, MyActionType.Freeze, MyActionType.StepFreeze, MyActionType.CoveredByBubble, MyActionType.Flat,
        MyActionType.InDeepWater, MyActionType.Restriction,
    ];

    readonly List<CharacterSkillBtn> myNormalSkillBtns = [];

    /// <summary>Number of requests to hide each kind of button.</summary>
    int myHideACount, myHideBCount, myHideCCount, myHideCharacterSkillCount, myHideNormalSkillCount;
    bool mySkillEnable = true;

    /// <summary>Template and parent of the buttons for all skills after the first.</summary>
    public SceneObject myNormalSkillBtnPrefab, myNormalSkillSlot;

    /// <summary>Contains all buttons.</summary>
    public Group myGroup;

    /// <summary>Plays an animation for a newly unlocked button.</summary>
    public Animator? myAppearEffectAnimator;
    public string myCharacterSkillAppearAnim = "", myBtnCAppearAnim = "", myNormalSkillAppearAnim = "";

    /// <summary>Whether the button for the character's trick may be shown.</summary>
    public bool SkillEnable
    {
        get => mySkillEnable;
        set
        {
            mySkillEnable = value;
            UpdateSkillBtns(MeManager.MainCharacter);
        }
    }

    // ---- temporary hiding: each Increase needs a matching Decrease

    public void IncreaseHideACount() => Hide(ref myHideACount, 1);
    public void DecreaseHideACount() => Hide(ref myHideACount, -1);
    public void IncreaseHideBCount() => Hide(ref myHideBCount, 1);
    public void DecreaseHideBCount() => Hide(ref myHideBCount, -1);
    public void IncreaseHideCCount() => Hide(ref myHideCCount, 1);
    public void DecreaseHideCCount() => Hide(ref myHideCCount, -1);
    public void IncreaseHideCharacterSkillButton() => Hide(ref myHideCharacterSkillCount, 1);
    public void DecreaseHideCharacterSkillButton() => Hide(ref myHideCharacterSkillCount, -1);
    public void IncreaseHideNormalSkillButton() => Hide(ref myHideNormalSkillCount, 1);
    public void DecreaseHideNormalSkillButton() => Hide(ref myHideNormalSkillCount, -1);

    /// <summary>
    /// Whether the throw button is enabled. Players who throw by key can switch it off in the settings, but tutorials and practice always
    /// show it.
    /// </summary>
    static bool IsThrowButtonEnabled => MySettingManager.Instance.ThrowBtnEnable || MeManager.MainGame is { Info.NormalGame: false };

    /// <summary>Whether the character can throw, even if the settings hide the button.</summary>
    public bool CanThrow => Info?.CanPickWeapon == true && myHideACount < 1;

    /// <summary>Turns all buttons grey while the character is out of play.</summary>
    protected override void EachFrame()
    {
        var canAct = MeManager.MainCharacter?.myMoveAgent.CanBeMoved() == true;
        myGroup.Material = canAct ? null : GlobalUIManager.Instance?.myGrayMat;
    }

    /// <summary>
    /// Turns each button grey that a status prevents the character from using. The button still reports presses, because they may take effect
    /// when the status ends.
    /// </summary>
    void UpdateHindered()
    {
        ShowHindered(myBtnA, MyActionType.Throw);
        ShowHindered(myBtnB, MyActionType.Skill);
        ShowHindered(myBtnC, MyActionType.SwitchWeapon);
        ShowSkillHindered(myCharacterSkillBtn.mySkillBtn);
        foreach (var button in myNormalSkillBtns) ShowSkillHindered(button);

        void ShowSkillHindered(CharacterSkillBtn button)
        {
            if (SkillInfo.Find(button.SkillId) is { } skill) ShowHindered(button.myButton, skill.ActionType);
        }
    }

    static void ShowHindered(DownUpButton button, MyActionType use)
    {
        var isHindered = MeManager.MainCharacter is { } me && Array.Exists(hindrances, type =>
            me.myActionAgent.IsCurrentActionType(type) && StateMutexManager.Instance.GetBehaviour(type, use) == ActionBehaviour.Discard);
        button.Obj.Get<Group>()?.Material = isHindered ? GlobalUIManager.Instance?.myGrayMat : null;
    }

    /// <summary>Returns the button for one of the character's skills, or null if there is none.</summary>
    public CharacterSkillBtn? GetSkillButton(int index) =>
        index == 0 ? myCharacterSkillBtn.mySkillBtn : myNormalSkillBtns.ElementAtOrDefault(index - 1);

    void Hide(ref int count, int change)
    {
        count += change;
        UpdateVisible();
    }

    void UpdateVisible()
    {
        if (Info is not { } info || MeManager.MainPlayer is not { } player) return;
        var limits = FunctionLimitManager.Instance;
        myBtnA.Obj.Active = CanThrow && IsThrowButtonEnabled;
        myBtnB.Obj.Active = myHideBCount < 1;
        myBtnC.Obj.Active = info.CanSpareWeapon && myHideCCount < 1 && !limits.IsSwitchLimit(player);
        var hasTrick = mySkillEnable && info.SkillList.Count > 0;
        myCharacterSkillBtn.Obj.Active = hasTrick && myHideCharacterSkillCount < 1 && !limits.IsUniqueSkillLimit(player);
        var showsSkills = info.SkillList.Count > 0 && myHideNormalSkillCount < 1 && !limits.IsRollLimit(player);
        foreach (var button in myNormalSkillBtns) button.Obj.Active = showsSkills;
    }

    // ---- the local player's character

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        this.StopListening(previous?.myActionAgent);
        if (current != null)
        {
            this.Listen(current.myActionAgent, nameof(ActionAgent.OnActionStart), ActionStarted);
            this.Listen(current.myActionAgent, nameof(ActionAgent.OnActionEnd), ActionEnded);
            this.Listen(current.myActionAgent, nameof(ActionAgent.OnActionStateChanged), UpdateHindered);
        }
        UpdateSkillBtns(current);
        if (current == null) return;
        foreach (var function in FunctionOpenManager.Instance.NewGameFunctionList.ToArray())
        {
            var (button, anim) = function.FunctionType switch
            {
                FunctionType.UniqueSkill => (myCharacterSkillBtn.Obj, myCharacterSkillAppearAnim),
                FunctionType.Switch => (myBtnC.Obj, myBtnCAppearAnim),
                FunctionType.Roll => (myNormalBtnParent, myNormalSkillAppearAnim),
                _ => (null, ""),
            };
            if (button == null) continue;
            FunctionOpenManager.Instance.NotifyGameFunctionOpenEnd(function);
            if (!button.Active) continue;
            button.Active = false;
            unlockedButtons.Add((button, anim));
            Run(RevealButton(button, anim));
        }
    }

    public void UpdateSkillBtns(MyCharacter? character)
    {
        UIUtils.DestroyChildren(myNormalSkillSlot);
        myNormalSkillBtns.Clear();
        if (character == null)
        {
            myCharacterSkillBtn.Obj.Active = false;
            return;
        }
        foreach (var action in character.myActionAgent.myCurrentActionList.ToArray()) ActionStarted(character.Obj, action);
        myCharacterSkillBtn.InitSkill(character, 0);
        for (var i = 1; i < character.myCharacterEntity!.CharacterInfo.SkillList.Count; i++)
        {
            var button = UIUtils.Instantiate(myNormalSkillBtnPrefab, myNormalSkillSlot).Get<CharacterSkillBtn>()!;
            button.myButton.myCancelSkillRegion = button.myCancelRegion = myCancelRegion;
            button.InitSkill(character, i);
            myNormalSkillBtns.Add(button);
        }
        UpdateVisible();
        UpdateHindered();
    }

    void ActionStarted(SceneObject obj, BaseAction action)
    {
        if (action.myType != MyActionType.Aim) return;
        ShowAim(true);
        if (action.myEntity is not AimActionEntity aim) return;
        if (GameObjectManager.Instance!.Find<WeaponAim>(aim.WeaponId) is { } weapon) myAimHandler.Init(weapon);
    }

    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (action?.myType == MyActionType.Aim) ShowAim(false);
    }

    void ShowAim(bool isAiming)
    {
        // Hiding a held button would release it and fire the weapon, so cancel held buttons first.
        if (isAiming) CancelHeldButtons();
        (myNormalBtnParent.Active, myAimBtnParent.Active) = (!isAiming, isAiming);
    }

    // ---- newly unlocked buttons

    /// <summary>Newly unlocked buttons that haven't appeared yet, and their animations.</summary>
    readonly List<(SceneObject Button, string Anim)> unlockedButtons = [];

    /// <summary>
    /// Runs the routines of the remaining buttons again, because they end when the panel is hidden, as it is during a flight in the plane.
    /// </summary>
    protected override void WhenEnabled()
    {
        foreach (var (button, anim) in unlockedButtons) Run(RevealButton(button, anim));
    }

    /// <summary>Shows a button with an animation as soon as no window covers it.</summary>
    IEnumerator RevealButton(SceneObject button, string anim)
    {
        yield return Wait.Seconds(0.1f);
        yield return Wait.Until(static () => WindowManager.Instance.GetTopWindow() == null);
        unlockedButtons.Remove((button, anim));
        button.Active = true;
        myAppearEffectAnimator?.Play(anim, 0, 0);
    }
}
