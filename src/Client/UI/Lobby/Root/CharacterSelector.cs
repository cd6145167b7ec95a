using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The player's toys and those that he can buy. In front stands the one that plays, dressed as he likes it; behind it waits the next of his
/// own, at the side the cheapest that is for sale. All others are out of sight.
/// </summary>
public sealed class CharacterSelector : PlayerUIBase
{
    /// <summary>By which hints know the price of the cheapest toy.</summary>
    public const string CheapestTag = "guide_price";

    /// <summary>The places: in front, behind, at the side.</summary>
    public List<SceneObject> mySlotList;

    /// <summary>Out of sight on either side. From there toys come, and there they go.</summary>
    public List<SceneObject> myWings;

    /// <summary>Lets a toy be touched.</summary>
    public SceneObject myTouch;

    /// <summary>Tells what a toy costs that isn't the player's yet.</summary>
    public SceneObject myPrice;

    /// <summary>What they do while they stand about.</summary>
    public string[] myPastimes;

    /// <summary>All that can be seen, by the number of the toy in whatever look.</summary>
    readonly Dictionary<int, LobbyToy> toys = [];

    public static CharacterSelector? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void Init()
    {
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnClickCharacter), MyEventManager_OnClickCharacter);
        Run(PlayPastimes());
    }

    protected override void HandlePlayerUpdate() => Arrange();

    protected override void Follow(Player player) => this.Listen(player, nameof(player.OnCollectionEquip), Arrange);

    /// <summary>The toy on a place; none while nobody stands there.</summary>
    public LobbyToy? GetToy(int place) => toys.Values.FirstOrDefault(toy => toy.Place == mySlotList[place]);

    /// <summary>The look of the toy in front, which plays; 0 when there is none.</summary>
    public int GetCurrentCharacterId() => GetToy(0)?.SkinId ?? 0;

    /// <summary>Whoever is touched comes to the front; one that isn't the player's yet introduces itself.</summary>
    void MyEventManager_OnClickCharacter(MyCharacter character)
    {
        var look = character.myClassId;
        if (LobbyUIRoot.Instance is not { RootUIReady: true } || look == GetCurrentCharacterId()) return;
        if (MeManager.MainPlayer!.ExistCollection(look)) OperPlayerCollectionEquip.DoOperation(look);
        else CharacterDetailPanel.Popup(look, look);
    }

    // ---- who stands where

    /// <summary>The own toys from the one that plays on, then the others from the dearest to the cheapest.</summary>
    static List<int> GetToyOrder(Player player)
    {
        var own = player.ActiveCharacterIds;
        var first = Math.Max(own.IndexOf(player.CharacterClassId), 0);
        var others = RewardManager.Instance.GetRewardsByType(RewardType.Character).Except(own);
        return [.. own[first..], .. own[..first], .. others.OrderByDescending(static toy => RewardInfo.Find(toy)!.Price)];
    }

    void Arrange()
    {
        var player = MeManager.MainPlayer!;
        var ring = GetToyOrder(player);
        int[] shown = [ring[0], ring[1], ring[^1]];
        // Only the first ones stand there from the start.
        var isFirst = toys.Count == 0;
        foreach (var (id, toy) in toys)
        {
            if (!toy.IsAlive()) toys.Remove(id);
            else if (!shown.Contains(id)) toy.Leave(FindNearestWing(toy.Obj));
        }
        foreach (var (id, place) in shown.Zip(mySlotList))
        {
            var look = player.ExistCollection(id) ? player.GetSelectedSkin(id) : id;
            var toy = toys.GetValueOrDefault(id);
            if (toy?.SkinId != look)
            {
                var from = toy?.Obj ?? (isFirst ? place : FindNearestWing(place));
                toy = SpawnToy(id, look, from, tag: place == mySlotList[^1] ? CheapestTag : "");
            }
            toy?.WalkTo(place);
        }
    }

    SceneObject FindNearestWing(SceneObject place) => myWings.MinBy(wing => Math.Abs(wing.Position.X - place.Position.X))!;

    /// <summary>Lets a toy come, or come back in another look.</summary>
    /// <param name="tag">By which its price is known.</param>
    LobbyToy? SpawnToy(int id, int look, SceneObject from, string tag)
    {
        if (toys.Remove(id, out var before)) before.Obj.Destroy();
        if (LobbyToy.Create(look, Obj, from.Position, from.Rotation) is not { } toy) return null;
        myTouch.Copy<ModelButton>(toy.Obj).OnClick += toy.Touch;
        // The room by itself has no robot, and nothing is for sale.
        if (RobotSignLayer.Instance is { } layer && !MeManager.MainPlayer!.ExistCollection(id))
            myPrice.Copy<ToyPrice>(layer.Obj).Init(toy, tag);
        toys[id] = toy;
        return toy;
    }

    /// <summary>Now and then one of them has something to do.</summary>
    IEnumerator PlayPastimes()
    {
        while (true)
        {
            yield return Wait.Seconds(RandomUtils.Range(2f, 5f));
            var idle = toys.Values.Where(static toy => !toy.IsWalking).ToList();
            if (idle.Count > 0) RandomUtils.Pick(idle).Play(RandomUtils.Pick(myPastimes));
        }
    }
}
