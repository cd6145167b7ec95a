using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The action buttons of the local player's character: A throws, B attacks, C switches to the spare weapon, and each skill has its own
/// button. The panel only raises events for presses and drags; the listeners decide what happens. The other part of the class decides which
/// buttons are visible.
/// </summary>
public sealed partial class SkillPanel : GameUIBase
{
    /// <summary><see cref="myAimBtnParent"/> replaces <see cref="myNormalBtnParent"/> while the player aims a long-range weapon.</summary>
    public SceneObject myNormalBtnParent, myAimBtnParent;
    public DragSkillButton myBtnA, myBtnB;
    public DownUpButton myBtnC, myBtnAction;

    /// <summary>The button for the character's trick.</summary>
    public AngerSliderControl myCharacterSkillBtn;

    /// <summary>Releasing a dragged button here cancels its action.</summary>
    public CancelSkillRegion myCancelRegion;
    public AimHandler myAimHandler;

    public static SkillPanel? Instance { get; private set; }

    /// <summary>Whether the current press is cancelled.</summary>
    public bool mySkillCanceled { get; set; }

    public event Action<PointerEvent>? OnBtnADown, OnBtnBDown, OnBtnBDrag, OnBtnCDown, OnBtnCUp, OnBtnActionDown, OnBtnActionUp;
    public event Action<SceneObject, PointerEvent>? OnBtnAMove;

    /// <summary>The bool is true if the press was cancelled.</summary>
    public event Action<PointerEvent, bool>? OnBtnAUp, OnBtnBUp;

    /// <summary>The int is the index in the character's skill list.</summary>
    public event Action<PointerEvent, int>? OnSkillBtnDown;

    /// <summary>The first bool is true if the button was dragged, the second if the press was cancelled.</summary>
    public event Action<PointerEvent, int, bool, bool>? OnSkillBtnUp;
    public event Action<int, Vector3>? OnSkillBtnDrag;
    public event Action<int>? OnSkillBtnDragEnd;

    DragSkillButton TrickButton => myCharacterSkillBtn.mySkillBtn.myButton;

    static CharacterInfo? Info => MeManager.MainCharacterEntity?.CharacterInfo;
    static Weapon? Weapon => MeManager.MainCharacter?.myEquipAgent.myWeapon;

    protected override void WhenCreated()
    {
        Instance = this;
        myBtnA.myCancelSkillRegion = myBtnB.myCancelSkillRegion = TrickButton.myCancelSkillRegion = myCancelRegion;
        AddBtnEvent();
        myCancelRegion.OnSkillCancelStateChanged += canceled => mySkillCanceled = canceled;
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnShowActionBtn), ShowAction);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnHideActionBtn), () => { myBtnAction.Obj.Active = false; });
        // The settings can be changed during a match.
        this.Listen(MySettingManager.Instance, nameof(MySettingManager.OnThrowBtnUpdated), UpdateVisible);
        // Show the action button if a player who reconnects is already standing at a device.
        if (MyGame.Instance?.OfferedAction is { } offered) ShowAction(offered);
    }

    void ShowAction(string text)
    {
        myBtnAction.Obj.Active = true;
        myBtnAction.Obj.FindInChildren<Text>()!.Content = text;
        // Enter must now trigger this button, so remove the focus from any button that was selected with Tab.
        if (!Focus.IsTyping) Focus.Set(null);
    }

    /// <summary>
    /// Moves the cancel region out of the panel, so that elements that the mode places in the same corner don't cover it.
    /// </summary>
    public override void Init()
    {
        base.Init();
        myCancelRegion.Obj.SetParent(Obj.Parent, keepWorld: false);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    // ---- attack, throw and weapon switch

    /// <summary>Subscribes to the panel's buttons, initially and to undo <see cref="RemoveBtnEvent"/>.</summary>
    public void AddBtnEvent()
    {
        RemoveBtnEvent();
        myBtnA.OnDown += ADown;
        myBtnA.OnButtonDrag += AMove;
        myBtnA.OnUp += AUp;
        myBtnB.OnDown += BDown;
        myBtnB.OnButtonDrag += BMove;
        myBtnB.OnUp += BUp;
        myBtnC.OnDown += CDown;
        myBtnC.OnUp += CUp;
        myBtnAction.OnDown += ActionDown;
        myBtnAction.OnUp += ActionUp;
    }

    public void RemoveBtnEvent()
    {
        myBtnA.OnDown -= ADown;
        myBtnA.OnButtonDrag -= AMove;
        myBtnA.OnUp -= AUp;
        myBtnB.OnDown -= BDown;
        myBtnB.OnButtonDrag -= BMove;
        myBtnB.OnUp -= BUp;
        myBtnC.OnDown -= CDown;
        myBtnC.OnUp -= CUp;
        myBtnAction.OnDown -= ActionDown;
        myBtnAction.OnUp -= ActionUp;
    }

    /// <summary>Returns the skill of the weapon's throw; 0 without a weapon.</summary>
    static int WeaponThrowSkill => Weapon?.myWeaponEntity!.WeaponInfo.ThrowInfo?.SkillId ?? 0;

    /// <summary>Returns the skill of the attack button. Some weapons can only be thrown; theirs is 0.</summary>
    static int AttackSkill => Weapon?.myWeaponEntity!.GetSkillId() ?? Info!.DefSkillId;

    /// <summary>Shows the range of a button's skill once the button has been held for a moment.</summary>
    public void ShowIndicateDelay(DragSkillButton button)
    {
        // Long-range weapons show their own aiming marks.
        if (button == myBtnB && Weapon is WeaponAim) return;
        var skill = button == myBtnA ? WeaponThrowSkill : button == myBtnB ? AttackSkill : button.Obj.Get<CharacterSkillBtn>()!.SkillId;
        IndicateManager.Instance?.ShowIndicateDelay(skill, button, myCancelRegion);
    }

    /// <summary>Releases all held buttons and cancels their actions. The player's own release then has no effect.</summary>
    /// <returns>Whether any button was held.</returns>
    public bool CancelHeldButtons()
    {
        var isHeld = false;
        DragSkillButton?[] buttons = [myBtnA, myBtnB, TrickButton, .. myNormalSkillBtns.Select(static skill => skill.myButton)];
        foreach (var button in buttons)
        {
            if (button is not { IsDown: true }) continue;
            isHeld = mySkillCanceled = true;
            button.PointerReleased(new PointerEvent());
        }
        mySkillCanceled = false;
        return isHeld;
    }

    void ADown(PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null) return;
        ShowIndicateDelay(myBtnA);
        myCancelRegion.ShowDelay();
        OnBtnADown?.Invoke(pointer);
    }

    void AMove(SceneObject button, PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null) return;
        if (IndicateManager.Instance is { } indicator)
        {
            var isCarrying = MeManager.MainCharacter.myActionAgent.IsCurrentActionType(MyActionType.CatchCharacter);
            var throwSkill = Weapon != null ? WeaponThrowSkill : isCarrying ? indicator.myThrowCharacterSkillId : Info!.RollPickSkill;
            indicator.ShowIndicate(throwSkill, myBtnA, myCancelRegion, force: false);
        }
        OnBtnAMove?.Invoke(button, pointer);
    }

    void AUp(PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null) return;
        IndicateManager.Instance?.HideIndicate(force: mySkillCanceled);
        OnBtnAUp?.Invoke(pointer, mySkillCanceled);
    }

    void BDown(PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null) return;
        ShowIndicateDelay(myBtnB);
        ShowCancelRegion(AttackSkill > 0 ? AttackSkill : WeaponThrowSkill);
        OnBtnBDown?.Invoke(pointer);
    }

    /// <summary>Does nothing for long-range weapons, because they show their own aiming marks.</summary>
    void BMove(SceneObject button, PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null || Weapon is WeaponAim) return;
        IndicateManager.Instance?.ShowIndicate(AttackSkill, myBtnB, myCancelRegion, force: false);
        OnBtnBDrag?.Invoke(pointer);
    }

    void BUp(PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null) return;
        IndicateManager.Instance?.HideIndicate(force: mySkillCanceled);
        OnBtnBUp?.Invoke(pointer, mySkillCanceled);
    }

    void CDown(PointerEvent pointer) => OnBtnCDown?.Invoke(pointer);
    void CUp(PointerEvent pointer) => OnBtnCUp?.Invoke(pointer);
    void ActionDown(PointerEvent pointer) => OnBtnActionDown?.Invoke(pointer);
    void ActionUp(PointerEvent pointer) => OnBtnActionUp?.Invoke(pointer);

    /// <summary>Shows the cancel region, except for skills that start with the press, because the release can't cancel them.</summary>
    void ShowCancelRegion(int skillId)
    {
        if (skillId > 0 && SkillInfo.Find(skillId) is { IsSkillDown: false }) myCancelRegion.ShowDelay();
    }

    // ---- called by the skill buttons

    public void FireSkillBtnDown(PointerEvent pointer, int index)
    {
        ShowCancelRegion(Info!.SkillList[index]);
        OnSkillBtnDown?.Invoke(pointer, index);
    }

    public void FireSkillDrag(int index, PointerEvent pointer) => OnSkillBtnDrag?.Invoke(index, JoystickTurnMsg.GetDragOffset(pointer));
    public void FireSkillDragEnd(int index) => OnSkillBtnDragEnd?.Invoke(index);
    public void FireSkillBtnUp(PointerEvent pointer, int index, bool isDrag) =>
        OnSkillBtnUp?.Invoke(pointer, index, isDrag, mySkillCanceled);
}
