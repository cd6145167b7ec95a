using Common;
using Engine;

namespace Client;

/// <summary>The interface of the mode in which the last pair wins. While the fog closes in, the mini map zooms in.</summary>
public sealed class VudurUI : GameUI
{
    /// <summary>
    /// The safe circle fills the mini map at <see cref="FullRadius"/>. While it shrinks further, the map is enlarged accordingly, down to
    /// <see cref="MinRadius"/>.
    /// </summary>
    const float FullRadius = 60, MinRadius = 5;

    readonly HashSet<int> myRemovedPlayerList = [];
    SceneObject? myPosionUI, mySafeUI;
    int shownSeconds = -1;
    bool isLeaving;

    public ArenaObserveUI myObserveUI;

    /// <summary>Not used by this game, but templates may set it. The banner has its own delay.</summary>
    public float myShowGameEndUIDelay = 3;

    /// <summary>Shown with the seconds until the fog moves.</summary>
    public SceneObject mySafeCount;

    /// <summary>Shown while the fog moves.</summary>
    public SceneObject? myDangerCount;
    public UISound? myFogSound;
    public Text mySafeCountText, myLeftPlayerText, myTotalPlayerText;

    /// <summary>Templates for the current circle and the next one. They are two units wide, so their scale is the radius.</summary>
    public SceneObject myPosionUIPrefab, mySafeUIPrefab;

    static GameVudur myGame => (GameVudur)MeManager.MainGame!;
    static MyGameVudur Scene => (MyGameVudur)MyGame.Instance!;

    static IEnumerable<CharacterEntity> Players => myGame.GetEntities<CharacterEntity>().Where(static character => character.IsParticipant);

    public override void Init()
    {
        base.Init();
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnExitAfterGameEnd), HandleOnGameEnd);
        var (me, game) = (MeManager.Instance, myGame);
        this.Listen(game, nameof(game.OnCharacterDie), UpdateLeft);
        this.Listen(game, nameof(game.OnAfterRemoveEntity), UpdateLeft);
        this.Listen(game, nameof(game.OnAddEntity), MyGame_OnAddEntity);
        this.Listen(me, nameof(me.OnGamePlayerRemove), HandleOnGamePlayerRemove);
        this.Listen(Scene, nameof(Scene.OnStepUpdate), UpdateSafeUI);
        foreach (var character in Players) SubscribeTo(character);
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
        if (MeManager.MainGame is not GameVudur game) return;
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

    // ---- remaining teams

    /// <summary>Shows how many teams still have a standing character. Counts again each time, because characters can be revived.</summary>
    void UpdateLeft() => myLeftPlayerText.Content = $"{CountSides(Players.Where(IsRemaining))}";

    void UpdateTotal() => myTotalPlayerText.Content = $"{CountSides(Players)}";

    static int CountSides(IEnumerable<CharacterEntity> players) => players.DistinctBy(static character => character.Faction).Count();

    /// <summary>Whether a character is still in the match. If its player has left, it counts only while a robot controls it.</summary>
    bool IsRemaining(CharacterEntity character)
    {
        var isControlled = character.IsAI || !myRemovedPlayerList.Contains(character.PlayerID);
        return isControlled && !character.IsRunning(MyActionType.Die);
    }

    void MyGame_OnAddEntity(GameEntity entity)
    {
        if (entity is not CharacterEntity character) return;
        SubscribeTo(character);
        UpdateLeft();
        UpdateTotal();
    }

    void SubscribeTo(CharacterEntity character)
    {
        if (character.MyCharacter is not { } obj) return;
        this.Listen(obj, nameof(obj.OnRelive), UpdateLeft);
        this.Listen(obj, nameof(obj.OnAIStateUpdated), UpdateLeft);
    }

    void HandleOnGamePlayerRemove(GamePlayerInfo player)
    {
        myRemovedPlayerList.Add(player.PlayerId);
        UpdateLeft();
    }

    // ---- spectating

    /// <summary>Lets the player spectate, but only if there is a partner who may revive them.</summary>
    protected override void CharacterDieHandler(MyCharacter me, MyGameObject? killer)
    {
        var entity = me.myCharacterEntity!;
        if (killer != null && Players.Any(other => other != entity && other.Faction == entity.Faction)) myObserveUI.Open(killer);
    }

    protected override void CharacterReliveHandler(MyCharacter me) => myObserveUI.Close();

    // ---- the end: each pair can leave while the others continue

    protected override void PopupGameEndPanel()
    {
        var banner = WindowManager.Open<GameEndPanel>();
        banner.ActiveManual();
        if (!MeManager.Instance.IsObserve)
            banner.myWords.Show(GameCompleteManager.Instance.WinFaction == MeManager.Faction ? "victory" : "out");
    }

    /// <summary>Leaves the match for its result. A second click would skip the result, so it is ignored.</summary>
    void HandleOnGameEnd()
    {
        if (isLeaving) return;
        isLeaving = true;
        LobbyManager.Instance.ExitGame(static (_, _) => ShowCompletePanel());
    }

    // ---- mini map

    /// <summary>Keeps the circle in the centre of the mini map and enlarges the map under it.</summary>
    void UpdatePosionUI()
    {
        if (myPosionUI == null || MiniMapUI.Instance is not { } map) return;
        var (circle, image) = (myPosionUI, map.myMiniMapImage.Obj);
        circle.Active = Scene.myPosionObj?.Active ?? false;
        circle.LocalPosition = map.TransformWorldPos(Scene.Center);
        circle.LocalScale = new(map.myScale * Scene.Radius);
        var scale = Scene.Radius < FullRadius ? FullRadius / MathF.Max(MinRadius, Scene.Radius) : image.LocalScale.X;
        if (scale != image.LocalScale.X)
        {
            image.LocalScale = new(scale);
            map.SetPtScale(new(1 / scale));
        }
        image.LocalPosition = -scale * Base.Space.Rotate(image.LocalRotation, circle.LocalPosition);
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
