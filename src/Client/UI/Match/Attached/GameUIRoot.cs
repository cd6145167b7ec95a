using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Hangs names and other elements over all who are in the match, and knows the colours of the sides.</summary>
[StartOrder(HudOrder.Root)]
public sealed class GameUIRoot : GameUIBase
{
    readonly Dictionary<int, AttachNameUI> myNameUIDict = [];
    readonly Dictionary<int, AttachLevelUI> myLevelUIDict = [];
    readonly Dictionary<int, AttachHpSpriteUI> myHpSpriteUIDict = [];
    readonly Dictionary<int, AttachEntityHpSpriteUI> myEntityHpSpriteUIDict = [];
    AttachBattleEffectUI? myBattleEffectUI;
    CharacterEnegyUI? myCharacterEnergyUI;
    int CurrentHpSortOrder = 1;

    public Colour mySelfColor, myFriendColor, myEnermyColor;

    /// <summary>One for each other side, in modes that tell them apart; the last one serves for all beyond.</summary>
    public List<Colour> myEnemyColorList = [];

    public SceneObject myAttachNameSlot;
    public SceneObject? myAttachLevelSlot, myAttachHpSlot, myAttachSlot;
    public SceneObject? myNameUIPrefab, myLevelUIPrefab, myHpUIPrefab, myMeFactionEffectPrefab, myEnemyFactionEffectPrefab;

    /// <summary>What only the own character has.</summary>
    public SceneObject? myBattleEffectUIPrefab, myEnergyUIPrefab;
    public SceneObject? myJoystickPanel, mySkillPanel, mySprayBtn, myVoiceBtn;

    /// <summary>Takes the colour from the world while the own toy takes a nap, and leaves the interface as it is.</summary>
    public SceneObject? myNapShade;

    /// <summary>For somebody without a toy.</summary>
    public GameObserveUI? myObserveUI;

    /// <summary>What lies in front of the match and gives way to panels.</summary>
    public SceneObject[] myFrontBtns = [];

    public static GameUIRoot? Instance { get; private set; }

    public bool myInited { get; private set; }

    protected override void WhenCreated() => Instance = this;

    public override void Init()
    {
        base.Init();
        var objects = GameObjectManager.Instance!;
        foreach (var obj in objects.myObjectList.ToArray()) CreateUI(obj);
        if (MeManager.MainObserveCharacterEntity != null)
        {
            if (myObserveUI != null)
            {
                myObserveUI.Obj.Active = true;
                myObserveUI.Init(MeManager.MainObserveCharacterId);
            }
            myJoystickPanel?.Active = false;
            mySkillPanel?.Active = false;
        }
        this.Listen(objects, nameof(objects.OnObjectCreated), CreateUI);
        this.Listen(objects, nameof(objects.OnObjectRemoved), OnObjectRemoved);
        mySprayBtn?.Active = MeManager.MainPlayer is { SprayFileName.Length: > 0 };
        myVoiceBtn?.Active = MeManager.MainGame!.Info.VoiceMsgList.Count > 0;
        myInited = true;
        MyEventManager.FireGameUIInited();
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    // ---- colours

    public Colour GetFactionUIColor(CharacterEntity character) =>
        character == MeManager.MainCharacterEntity ? mySelfColor : GetFactionUIColor(character.Faction);

    public Colour GetFactionUIColor(int faction)
    {
        var mine = MeManager.Faction;
        if (faction == mine) return myFriendColor;
        if (MyGame.Instance?.UseSeparateEnemyColor != true || myEnemyColorList.Count == 0) return myEnermyColor;
        // The others are counted without the own side.
        return myEnemyColorList[Math.Min(faction >= mine ? faction - 1 : faction, myEnemyColorList.Count - 1)];
    }

    // ---- elements

    /// <summary>Where the next health bar lies among the others.</summary>
    public int GetHpSortOrder() => CurrentHpSortOrder++;

    void CreateUI(MyGameObject obj)
    {
        if (obj is not MyCharacter { myCharacterEntity: { } entity } character)
        {
            if (obj is IBattleObject thing) CreateBar(thing);
            return;
        }
        var game = MyGame.Instance!;
        var hasName = entity.IsParticipant || character.myIsBoss || game.ShowMonsterName;
        if (hasName) Attach(myNameUIDict, myNameUIPrefab, myAttachNameSlot, character);
        if (game.ShowLevel) Attach(myLevelUIDict, myLevelUIPrefab, myAttachLevelSlot, character);
        Attach(myHpSpriteUIDict, myHpUIPrefab, myAttachHpSlot, character);
        (character.GetFaction() == MeManager.Faction ? myMeFactionEffectPrefab : myEnemyFactionEffectPrefab)?.Copy(character.Obj);
        // He may come during the match, and then he is shown before he is known as the own one.
        if (!MeManager.Instance.IsMeCharacter(entity)) return;
        AttachPlayerElement(ref myBattleEffectUI, myBattleEffectUIPrefab, character);
        var canDodge = MeManager.MainPlayer is { } player && !FunctionLimitManager.Instance.IsRollLimit(player);
        if (canDodge) AttachPlayerElement(ref myCharacterEnergyUI, myEnergyUIPrefab, character);
    }

    void CreateBar(IBattleObject thing)
    {
        if (thing.HpSliderPrefab() is not { } template || myAttachHpSlot == null) return;
        var obj = thing.GetObject();
        if (UIUtils.Instantiate(template, myAttachHpSlot).Get<AttachEntityHpSpriteUI>() is not { } bar)
        {
            LogUtils.Error($"GameUIRoot --- entity hp --- null {obj.Obj.Name}");
            return;
        }
        bar.Init(thing);
        myEntityHpSpriteUIDict[obj.myEntity!.Id] = bar;
    }

    void AttachPlayerElement<T>(ref T? element, SceneObject? template, MyCharacter character) where T : AttachToCharacterUI
    {
        if (element == null && template != null && myAttachSlot != null) element = UIUtils.Instantiate(template, myAttachSlot).Get<T>();
        element?.Init(character);
    }

    /// <summary>An element that was there for an earlier object of the same entity goes over to the new one.</summary>
    static void Attach<T>(Dictionary<int, T> elements, SceneObject? template, SceneObject? slot, MyCharacter character)
        where T : AttachToCharacterUI
    {
        if (template == null || slot == null) return;
        var id = character.myEntity!.Id;
        if (!elements.TryGetValue(id, out var element))
        {
            element = UIUtils.Instantiate(template, slot).Get<T>()!;
            elements[id] = element;
        }
        element.Init(character);
        // The own elements lie above all others. Health bars have their own order.
        if (!MeManager.Instance.IsMeCharacter(character) && element is not AttachHpSpriteUI) element.Obj.SiblingIndex = 0;
    }

    void OnObjectRemoved(MyGameObject obj)
    {
        var id = obj.myEntity!.Id;
        Detach(myEntityHpSpriteUIDict, id);
        Detach(myNameUIDict, id);
        Detach(myLevelUIDict, id);
        Detach(myHpSpriteUIDict, id);
        if (obj != MeManager.MainCharacter) return;
        myBattleEffectUI?.Obj.Destroy();
        myBattleEffectUI = null;
    }

    static void Detach<T>(Dictionary<int, T> elements, int id) where T : Component
    {
        if (elements.Remove(id, out var element)) element.Obj.Destroy();
    }
}
