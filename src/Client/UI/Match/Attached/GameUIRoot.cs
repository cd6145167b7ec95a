using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Creates the names, health bars and other elements over the characters and objects in a match, and defines the team colours.
/// </summary>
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

    /// <summary>One colour for each enemy team, in modes that distinguish them. Further teams share the last one.</summary>
    public List<Colour> myEnemyColorList = [];

    public SceneObject myAttachNameSlot;
    public SceneObject? myAttachLevelSlot, myAttachHpSlot, myAttachSlot;
    public SceneObject? myNameUIPrefab, myLevelUIPrefab, myHpUIPrefab, myMeFactionEffectPrefab, myEnemyFactionEffectPrefab;

    /// <summary>Templates of elements that only the local player's character has.</summary>
    public SceneObject? myBattleEffectUIPrefab, myEnergyUIPrefab;
    public SceneObject? myJoystickPanel, mySkillPanel, mySprayBtn, myVoiceBtn;

    /// <summary>Not used by this game, but templates may set them.</summary>
    public SceneObject? myEmotionBtn, myAttachTipSlot, myTipUIPrefab;

    /// <summary>Dims the world, but not the interface, while the player's character is knocked out.</summary>
    public SceneObject? myNapShade;

    /// <summary>Shown to observers, who have no character.</summary>
    public GameObserveUI? myObserveUI;

    /// <summary>Buttons over the match that are hidden while certain panels are open.</summary>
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
        var ownFaction = MeManager.Faction;
        if (faction == ownFaction) return myFriendColor;
        if (MyGame.Instance?.UseSeparateEnemyColor != true || myEnemyColorList.Count == 0) return myEnermyColor;
        // The list has no colour for the player's own team, so the colours of all later teams move up by one.
        return myEnemyColorList[Math.Min(faction >= ownFaction ? faction - 1 : faction, myEnemyColorList.Count - 1)];
    }

    // ---- elements over characters and objects

    /// <summary>Returns the drawing order for a new health bar, above all earlier ones.</summary>
    public int GetHpSortOrder() => CurrentHpSortOrder++;

    void CreateUI(MyGameObject obj)
    {
        if (obj is not MyCharacter { myCharacterEntity: { } entity } character)
        {
            if (obj is IBattleObject battleObject) CreateBar(battleObject);
            return;
        }
        var game = MyGame.Instance!;
        var hasName = entity.IsParticipant || game.ShowMonsterName;
        if (hasName) Attach(myNameUIDict, myNameUIPrefab, myAttachNameSlot, character);
        if (game.ShowLevel) Attach(myLevelUIDict, myLevelUIPrefab, myAttachLevelSlot, character);
        Attach(myHpSpriteUIDict, myHpUIPrefab, myAttachHpSlot, character);
        (character.GetFaction() == MeManager.Faction ? myMeFactionEffectPrefab : myEnemyFactionEffectPrefab)?.Copy(character.Obj);
        // A character that joins during the match gets its elements before MeManager.MainCharacter is set, so compare the player instead.
        if (!MeManager.Instance.IsMeCharacter(entity)) return;
        AttachPlayerElement(ref myBattleEffectUI, myBattleEffectUIPrefab, character);
        var canDodge = MeManager.MainPlayer is { } player && !FunctionLimitManager.Instance.IsRollLimit(player);
        if (canDodge) AttachPlayerElement(ref myCharacterEnergyUI, myEnergyUIPrefab, character);
    }

    void CreateBar(IBattleObject battleObject)
    {
        if (battleObject.HpSliderPrefab() is not { } template || myAttachHpSlot == null) return;
        var obj = battleObject.GetObject();
        if (UIUtils.Instantiate(template, myAttachHpSlot).Get<AttachEntityHpSpriteUI>() is not { } bar)
        {
            LogUtils.Error($"GameUIRoot --- entity hp --- null {obj.Obj.Name}");
            return;
        }
        bar.Init(battleObject);
        myEntityHpSpriteUIDict[obj.myEntity!.Id] = bar;
    }

    void AttachPlayerElement<T>(ref T? element, SceneObject? template, MyCharacter character) where T : AttachToCharacterUI
    {
        if (element == null && template != null && myAttachSlot != null) element = UIUtils.Instantiate(template, myAttachSlot).Get<T>();
        element?.Init(character);
    }

    /// <summary>Creates an element for a character, or reuses the element of an earlier object of the same entity.</summary>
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
        // Draw all other elements below the local player's. Health bars have their own order.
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
