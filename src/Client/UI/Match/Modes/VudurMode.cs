using Common;
using Engine;

namespace Client;

/// <summary>The last pair wins. The fog closes in, and the mini map with it.</summary>
public sealed class VudurUI : GameUI
{
    /// <summary>A circle of this radius fills the mini map; a smaller one is drawn larger, down to the least radius.</summary>
    const float FullRadius = 60, MinRadius = 5;

    /// <summary>Seconds for which a watcher looks at the end.</summary>
    const float ObserverExitDelay = 3;

    readonly HashSet<int> myRemovedPlayerList = [];
    SceneObject? myPosionUI, mySafeUI;
    int shownSeconds = -1;
    bool isLeaving;

    public ArenaObserveUI myObserveUI;

    /// <summary>The seconds until the fog moves; while it does, something else.</summary>
    public SceneObject mySafeCount;
    public SceneObject? myDangerCount;
    public UISound? myFogSound;
    public Text mySafeCountText, myLeftPlayerText, myTotalPlayerText;

    /// <summary>The circle as it is, and as it will be. Two units wide.</summary>
    public SceneObject myPosionUIPrefab, mySafeUIPrefab;

    static GameVudur myGame => (GameVudur)MeManager.MainGame!;
    static MyGameVudur Scene => (MyGameVudur)MyGame.Instance!;

    static IEnumerable<CharacterEntity> Players => myGame.GetEntities<CharacterEntity>().Where(static character => character.IsParticipant);

    public override void Init()
    {
        var me = MeManager.Instance;
        // Whoever only watches sees the end of all, and goes home from it as from any match.
        if (me.IsObserve) myCompletePanelDelay = ObserverExitDelay;
        else this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnExitAfterGameEnd), HandleOnGameEnd);
        base.Init();
        var game = myGame;
        this.Listen(game, nameof(game.OnCharacterDie), UpdateLeft);
        this.Listen(game, nameof(game.OnAfterRemoveEntity), UpdateLeft);
        this.Listen(game, nameof(game.OnAddEntity), MyGame_OnAddEntity);
        this.Listen(me, nameof(me.OnGamePlayerRemove), HandleOnGamePlayerRemove);
        this.Listen(Scene, nameof(Scene.OnStepUpdate), UpdateSafeUI);
        foreach (var character in Players) Follow(character);
        UpdateLeft();
        UpdateTotal();
        if (MiniMapUI.Instance is not { } map) return;
        myPosionUI = UIUtils.Instantiate(myPosionUIPrefab, map.myMiniMapImage.Obj);
        mySafeUI = UIUtils.Instantiate(mySafeUIPrefab, map.myMiniMapImage.Obj);
        UpdatePosionUI();
        UpdateSafeUI();
    }

    protected override void EachFrame()
    {
        if (MeManager.MainGame is not GameVudur { End: false } game) return;
        var left = game.InfoVudur.PosionDelay[game.Step] - TimeManager.Instance.CalcTimeElapsed(game.StepStartTime);
        var isSafe = left >= 0;
        if (!isSafe && mySafeCount.Active) myFogSound?.Play();
        mySafeCount.Active = isSafe;
        myDangerCount?.Active = !isSafe;
        if (isSafe && shownSeconds != (int)left) ShowSeconds((int)left);
        UpdatePosionUI();
    }

    void ShowSeconds(int left)
    {
        shownSeconds = left;
        mySafeCountText.Content = $"{left}";
    }

    // ---- who is left

    /// <summary>Sides of which somebody stands. Counted anew each time: who comes back counts again.</summary>
    void UpdateLeft()
    {
        // Once the player has his result, toys no longer lie where they fell.
        if (!myGame.End) myLeftPlayerText.Content = $"{CountSides(Players.Where(IsRemaining))}";
    }

    void UpdateTotal() => myTotalPlayerText.Content = $"/{CountSides(Players)}";

    static int CountSides(IEnumerable<CharacterEntity> players) => players.DistinctBy(static character => character.Faction).Count();

    /// <summary>Whose player has gone is out, too, unless a robot plays for him.</summary>
    bool IsRemaining(CharacterEntity character)
    {
        var isSteered = character.IsAI || !myRemovedPlayerList.Contains(character.PlayerID);
        return isSteered && !character.IsRunning(MyActionType.Die);
    }

    void MyGame_OnAddEntity(GameEntity entity)
    {
        if (entity is not CharacterEntity character) return;
        Follow(character);
        UpdateLeft();
        UpdateTotal();
    }

    void Follow(CharacterEntity character)
    {
        if (character.MyCharacter is not { } shown) return;
        this.Listen(shown, nameof(shown.OnRelive), UpdateLeft);
        this.Listen(shown, nameof(shown.OnAIStateUpdated), UpdateLeft);
    }

    void HandleOnGamePlayerRemove(GamePlayerInfo player)
    {
        myRemovedPlayerList.Add(player.PlayerId);
        UpdateLeft();
    }

    // ---- watching

    /// <summary>He watches, but only with a partner, who may bring him back.</summary>
    protected override void CharacterDieHandler(MyCharacter me, MyGameObject? killer)
    {
        var own = me.myCharacterEntity!;
        if (Players.Any(other => other != own && other.Faction == own.Faction)) myObserveUI.Open(killer);
    }

    protected override void CharacterReliveHandler(MyCharacter me) => myObserveUI.Close();

    // ---- the end: each pair leaves when it likes, while the others play on

    protected override void PopupGameEndPanel()
    {
        if (MeManager.Instance.IsObserve) base.PopupGameEndPanel();
        else WindowManager.Open<GameEndPanel>().ActiveManual(isOut: GameCompleteManager.Instance.WinFaction != MeManager.Faction);
    }

    /// <summary>A second press would lead past the result.</summary>
    void HandleOnGameEnd()
    {
        if (isLeaving) return;
        isLeaving = true;
        LobbyManager.Instance.ExitGame(static (_, _) => ShowCompletePanel());
    }

    // ---- the mini map

    /// <summary>The circle stays in the middle, and the island grows under it.</summary>
    void UpdatePosionUI()
    {
        if (myPosionUI == null || MiniMapUI.Instance is not { } map) return;
        var (circle, picture) = (myPosionUI, map.myMiniMapImage.Obj);
        circle.Active = Scene.myPosionObj?.Active ?? false;
        circle.LocalPosition = map.TransformWorldPos(Scene.Center);
        circle.LocalScale = new(map.myScale * Scene.Radius);
        var scale = Scene.Radius < FullRadius ? FullRadius / MathF.Max(MinRadius, Scene.Radius) : picture.LocalScale.X;
        if (scale != picture.LocalScale.X)
        {
            picture.LocalScale = new(scale);
            map.SetPtScale(new(1 / scale));
        }
        picture.LocalPosition = -scale * Base.Space.Rotate(picture.LocalRotation, circle.LocalPosition);
    }

    void UpdateSafeUI()
    {
        if (mySafeUI == null || MiniMapUI.Instance is not { } map) return;
        var radii = myGame.InfoVudur.PosionRadius;
        mySafeUI.Active = myGame.Step < radii.Count - 1;
        mySafeUI.LocalPosition = map.TransformWorldPos(myGame.Center);
        mySafeUI.LocalScale = new(map.myScale * radii[myGame.Step]);
    }
}

/// <summary>Something that is there while the own character rides in the plane.</summary>
public abstract class PlaneRideUI : Component
{
    MyCharacter? me;

    protected abstract SceneObject ShownObject { get; }

    protected virtual void Begin(PlaneEntity? plane) { }
    protected virtual void End() { }

    protected override void WhenStarted()
    {
        me = MeManager.MainCharacter;
        ShownObject.Active = false;
        if (me == null) return;
        var actions = me.myActionAgent;
        this.Listen(actions, nameof(actions.OnActionStart), (SceneObject _, BaseAction action) => Show(action));
        this.Listen(actions, nameof(actions.OnActionEnd), (SceneObject _, BaseAction? action, bool _) =>
        {
            if (action is not RidePlaneAction) return;
            ShownObject.Active = false;
            End();
        });
        Show(actions.GetAction<RidePlaneAction>());
    }

    void Show(BaseAction? action)
    {
        if (action?.myEntity is not RidePlaneActionEntity ride) return;
        ShownObject.Active = true;
        Begin(MeManager.MainGame?.Find<PlaneEntity>(ride.PlaneId));
    }
}

/// <summary>How many are still in the plane.</summary>
public sealed class PlaneCharacterCountUI : PlaneRideUI
{
    PlaneEntity? myPlaneEntity;
    int myPreCount = -1;

    [TextKey] public string myCountText = "plane_character_count";
    public Text myCurCountText;

    /// <summary>Holds the words.</summary>
    public SceneObject myContent;

    protected override SceneObject ShownObject => myContent;
    protected override void Begin(PlaneEntity? plane) => myPlaneEntity = plane;

    protected override void EachFrame()
    {
        if (!myContent.Active || myPlaneEntity is not { CharacterList.Count: var count } || count == myPreCount) return;
        myPreCount = count;
        myCurCountText.Content = LanguageManager.Instance.FormatText(myCountText, count);
    }
}

/// <summary>Jumps.</summary>
public sealed class PlaneDropBtn : PlaneRideUI
{
    public SceneObject myContent;
    public Button myBtn;

    /// <summary>Stands at the same place once he has jumped.</summary>
    public SceneObject? myOtherButtons;

    protected override SceneObject ShownObject => myContent;
    protected override void Begin(PlaneEntity? plane) => myOtherButtons?.Active = false;
    protected override void End() => myOtherButtons?.Active = true;
    protected override void WhenCreated() => myBtn.Clicked += static () => OperPlaneDrop.DoOperation();
}
