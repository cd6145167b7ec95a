using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The buttons with which the own character acts: A throws, B attacks, C takes the other weapon, and one for each of his skills. It tells
/// of presses and drags; what they do is decided elsewhere. Which buttons there are: the other half of the class.
/// </summary>
public sealed partial class SkillPanel : GameUIBase
{
    /// <summary>Shown while he aims a weapon far, and otherwise.</summary>
    public SceneObject myNormalBtnParent, myAimBtnParent;
    public DragSkillButton myBtnA, myBtnB;
    public DownUpButton myBtnC, myBtnAction;

    /// <summary>His trick.</summary>
    public AngerSliderControl myCharacterSkillBtn;

    /// <summary>A dragged button that is released there does nothing.</summary>
    public CancelSkillRegion myCancelRegion;
    public AimHandler myAimHandler;

    public static SkillPanel? Instance { get; private set; }

    /// <summary>Whether the present press does nothing.</summary>
    public bool mySkillCanceled { get; set; }

    public event Action<PointerEvent>? OnBtnADown, OnBtnBDown, OnBtnBDrag, OnBtnCDown, OnBtnCUp, OnBtnActionDown, OnBtnActionUp;
    public event Action<SceneObject, PointerEvent>? OnBtnAMove;

    /// <summary>These get whether the press was cancelled.</summary>
    public event Action<PointerEvent, bool>? OnBtnAUp, OnBtnBUp;

    /// <summary>Gets the skill's place among those of the character; when released also whether it was dragged and cancelled.</summary>
    public event Action<PointerEvent, int>? OnSkillBtnDown;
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
        // The settings can be opened during a match.
        this.Listen(MySettingManager.Instance, nameof(MySettingManager.OnThrowBtnUpdated), UpdateVisible);
        // Whoever comes back into a match may stand at a device already.
        if (MyGame.Instance?.OfferedAction is { } offered) ShowAction(offered);
    }

    void ShowAction(string text)
    {
        myBtnAction.Obj.Active = true;
        myBtnAction.Obj.FindInChildren<Text>()!.Content = text;
        // From now on Enter means this one, not what Tab has chosen before.
        if (!Focus.IsTyping) Focus.Set(null);
    }

    /// <summary>What the mode puts into the same corner mustn't hide the place to which one drags to cancel.</summary>
    public override void Init()
    {
        base.Init();
        myCancelRegion.Obj.SetParent(Obj.Parent, keepWorld: false);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    // ---- attack, throw and the other weapon

    /// <summary>Gives the panel its buttons back after <see cref="RemoveBtnEvent"/>.</summary>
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

    /// <summary>What a button would do now.</summary>
    int GetSkillId(DragSkillButton button)
    {
        if (button == myBtnA) return CombatStats.GetThrowSkillId(MeManager.MainCharacterEntity!, Weapon?.myWeaponEntity);
        if (button == myBtnB) return Weapon?.GetAttackSkill() ?? Info!.DefSkillId;
        return button.Obj.Get<CharacterSkillBtn>()!.SkillId;
    }

    /// <summary>Whom a button means shows as soon as it has been held for a moment.</summary>
    public void ShowTargetIndicator(DragSkillButton button) => IndicateManager.Instance?.ShowIndicateDelay(GetSkillId(button), button, myCancelRegion);

    /// <summary>Lets go of the buttons that are held, and nothing comes of it. The real release finds nothing then.</summary>
    /// <returns>Whether there were any.</returns>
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
        ShowTargetIndicator(myBtnA);
        myCancelRegion.ShowDelay();
        OnBtnADown?.Invoke(pointer);
    }

    void AMove(SceneObject button, PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null) return;
        IndicateManager.Instance?.ShowIndicate(GetSkillId(myBtnA), myBtnA, myCancelRegion, force: false);
        OnBtnAMove?.Invoke(button, pointer);
    }

    void AUp(PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null) return;
        IndicateManager.Instance?.HideIndicate(force: mySkillCanceled, myBtnA);
        OnBtnAUp?.Invoke(pointer, mySkillCanceled);
    }

    void BDown(PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null) return;
        ShowTargetIndicator(myBtnB);
        ShowCancelRegion(GetSkillId(myBtnB));
        OnBtnBDown?.Invoke(pointer);
    }

    /// <summary>A weapon that is aimed far shows its own marks.</summary>
    void BMove(SceneObject button, PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null || Weapon is WeaponAim) return;
        IndicateManager.Instance?.ShowIndicate(GetSkillId(myBtnB), myBtnB, myCancelRegion, force: false);
        OnBtnBDrag?.Invoke(pointer);
    }

    void BUp(PointerEvent pointer)
    {
        if (MeManager.MainCharacter == null) return;
        IndicateManager.Instance?.HideIndicate(force: mySkillCanceled, myBtnB);
        OnBtnBUp?.Invoke(pointer, mySkillCanceled);
    }

    void CDown(PointerEvent pointer) => OnBtnCDown?.Invoke(pointer);
    void CUp(PointerEvent pointer) => OnBtnCUp?.Invoke(pointer);
    void ActionDown(PointerEvent pointer) => OnBtnActionDown?.Invoke(pointer);
    void ActionUp(PointerEvent pointer) => OnBtnActionUp?.Invoke(pointer);

    /// <summary>What begins with the press can't be cancelled by its release.</summary>
    void ShowCancelRegion(int skillId)
    {
        if (skillId > 0 && SkillInfo.Find(skillId) is { IsSkillDown: false }) myCancelRegion.ShowDelay();
    }

    // ---- skills, whose buttons call these

    public void FireSkillBtnDown(PointerEvent pointer, int index)
    {
        ShowCancelRegion(Info!.SkillList[index]);
        OnSkillBtnDown?.Invoke(pointer, index);
    }

    public void FireSkillDrag(int index, PointerEvent pointer) => OnSkillBtnDrag?.Invoke(index, JoystickTurnMsg.Offset(pointer));
    public void FireSkillDragEnd(int index) => OnSkillBtnDragEnd?.Invoke(index);
    public void FireSkillBtnUp(PointerEvent pointer, int index, bool isDrag) =>
        OnSkillBtnUp?.Invoke(pointer, index, isDrag, mySkillCanceled);
}
