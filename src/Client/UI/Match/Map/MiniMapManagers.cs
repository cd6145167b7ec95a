using Common;
using Engine;

namespace Client;

/// <summary>Adds points to the mini map on request, mostly for effects. The point of an entity is removed with the entity.</summary>
public class GlobalMiniMapManager : GameUIBase
{
    public static GlobalMiniMapManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        this.Listen(game, nameof(game.OnRemoveEntity), RemoveEntityHandler);
    }

    /// <param name="template">A template with a <see cref="GlobalMiniMapPoint"/>.</param>
    /// <returns>The index of the point, which is needed to remove it.</returns>
    public int AddPoint(SceneObject template, GameEntity entity) => Add(template, point => point.Init(entity));
    public int AddPoint(SceneObject template, SceneObject obj) => Add(template, point => point.Init(obj));

    public void RemovePoint(GameEntity entity) => MiniMapUI.Instance?.RemovePoint<GlobalMiniMapPoint>(point => point.Entity == entity);
    public void RemovePoint(SceneObject obj) => MiniMapUI.Instance?.RemovePoint<GlobalMiniMapPoint>(point => point.Object == obj);
    public void RemovePoint(int index) => MiniMapUI.Instance?.RemovePoint<GlobalMiniMapPoint>(point => point.Index == index);

    static int Add(SceneObject template, Action<GlobalMiniMapPoint> init)
    {
        var point = template.Copy<GlobalMiniMapPoint>();
        init(point);
        // Hide the point until the mini map has positioned it.
        point.Obj.Active = false;
        MiniMapUI.Instance!.AddPoint(point);
        return point.Index;
    }

    void RemoveEntityHandler(int id)
    {
        if (MeManager.MainGame?.GetEntity(id) is { } entity) RemovePoint(entity);
    }
}

/// <summary>Also shows the supply crates that are still full.</summary>
public sealed class TeamNormalMiniMapManager : GlobalMiniMapManager
{
    public SceneObject SupplyBoxMiniMapPointPrefab;

    /// <summary>
    /// The point of a crate that was dropped by a plane before the player joined. It stays until somebody takes the crate. Crates that are
    /// dropped later get their point from the effect of the drop.
    /// </summary>
    public SceneObject? myPresentPointPrefab;

    public override void Init()
    {
        base.Init();
        foreach (var box in MeManager.MainGame!.GetEntities<WeaponEntity>())
        {
            if (box.WeaponInfo.ClassId != ClassIds.Crate || box.IsRunning(MyActionType.Disable)) continue;
            var wasDropped = box.ActionHandler?.Find<WeaponDropActionEntity>() != null;
            AddPoint((wasDropped ? myPresentPointPrefab : null) ?? SupplyBoxMiniMapPointPrefab, box);
        }
    }
}

/// <summary>Shows the toys of all players.</summary>
public sealed class CharacterMiniMapManager : GameUIBase
{
    /// <summary>A template with a <see cref="MiniMapNormalPoint"/>.</summary>
    public SceneObject myPointPrefab;

    public override void Init()
    {
        base.Init();
        var game = MyGame.Instance!;
        this.Listen(game, nameof(game.OnCharacterAppear), AddCharacter);
        this.Listen(game, nameof(game.OnCharacterDisappear), RemoveCharacter);
        foreach (var character in game.myCharacters) AddCharacter(character);
    }

    void AddCharacter(CharacterEntity character)
    {
        var point = myPointPrefab.Copy<MiniMapNormalPoint>();
        point.Init(character);
        MiniMapUI.Instance!.AddPoint(point);
    }

    void RemoveCharacter(CharacterEntity character) =>
        MiniMapUI.Instance!.RemovePoint<MiniMapNormalPoint>(point => point.Entity == character);
}
