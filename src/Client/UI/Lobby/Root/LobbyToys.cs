using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The toys in the lobby. In front is the player's selected toy in its selected skin. Behind it is the next toy that the player owns or, if
/// there is no other, the most expensive one for sale. At the side is the cheapest toy for sale, as long as there is one. All others are
/// hidden.
/// </summary>
public sealed class LobbyToys : PlayerUIBase
{
    /// <summary>Tag by which guides find the price of the cheapest toy.</summary>
    public const string CheapestTag = "guide_price";

    /// <summary>Positions in front, behind and at the side.</summary>
    public List<SceneObject> mySlotList;

    /// <summary>Positions outside the view, on either side, where toys enter and leave.</summary>
    public List<SceneObject> myWings;

    /// <summary>Button that is copied onto each toy.</summary>
    public SceneObject myTouch;

    /// <summary>Price tag that is copied for each toy that the player doesn't own yet.</summary>
    public SceneObject myPrice;

    /// <summary>Animations that the toys play now and then.</summary>
    public string[] myPastimes;

    /// <summary>Visible toys by their own ids, not by the ids of their skins.</summary>
    readonly Dictionary<int, LobbyToy> toys = [];

    public static LobbyToys? Instance { get; private set; }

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

    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnCollectionEquip), Arrange);

    /// <summary>Returns the toy at a position, or null if there is none.</summary>
    public LobbyToy? GetToy(int slotIndex) => toys.Values.FirstOrDefault(toy => toy.Slot == mySlotList[slotIndex]);

    /// <summary>Returns the skin of the selected toy, which is in front, or 0 if there is none.</summary>
    public int GetCurrentCharacterId() => GetToy(0)?.SkinId ?? 0;

    /// <summary>Selects the clicked toy, or shows its details if the player doesn't own it yet.</summary>
    void MyEventManager_OnClickCharacter(MyCharacter character)
    {
        var skinId = character.myClassId;
        if (LobbyUIRoot.Instance is not { RootUIReady: true } || skinId == GetCurrentCharacterId()) return;
        if (MeManager.MainPlayer!.ExistCollection(skinId)) OperPlayerCollectionEquip.DoOperation(skinId);
        else CharacterDetailPanel.Popup(skinId);
    }

    // ---- positions

    /// <summary>
    /// Returns the player's own toys, starting with the selected one, and then all others from the most expensive to the cheapest.
    /// </summary>
    static List<int> GetToyOrder(Player player)
    {
        var ownToys = player.ActiveCharacterIds;
        var first = Math.Max(ownToys.IndexOf(player.CharacterClassId), 0);
        var others = RewardManager.Instance.GetRewardsByType(RewardType.Character).Except(ownToys);
        return [.. ownToys[first..], .. ownToys[..first], .. others.OrderByDescending(static toy => RewardInfo.Find(toy)!.Price)];
    }

    void Arrange()
    {
        var player = MeManager.MainPlayer!;
        var order = GetToyOrder(player);
        int[] visibleIds = [order[0], order[1], order[^1]];
        // Place the first toys directly at their positions. Later ones have to walk there.
        var isFirst = toys.Count == 0;
        foreach (var (id, toy) in toys)
        {
            if (!toy.IsAlive()) toys.Remove(id);
            else if (!visibleIds.Contains(id)) toy.Leave(FindNearestWing(toy.Obj));
        }
        foreach (var (id, slot) in visibleIds.Zip(mySlotList))
        {
            var skinId = player.ExistCollection(id) ? player.GetSelectedSkin(id) : id;
            var toy = toys.GetValueOrDefault(id);
            if (toy?.SkinId != skinId)
            {
                var start = toy?.Obj ?? (isFirst ? slot : FindNearestWing(slot));
                toy = SpawnToy(id, skinId, start, tag: slot == mySlotList[^1] ? CheapestTag : "");
            }
            toy?.WalkTo(slot);
        }
    }

    SceneObject FindNearestWing(SceneObject slot) => myWings.MinBy(wing => Math.Abs(wing.Position.X - slot.Position.X))!;

    /// <summary>Creates a toy, or replaces it because its skin has changed.</summary>
    /// <param name="tag">Tag of the price.</param>
    LobbyToy? SpawnToy(int id, int skinId, SceneObject start, string tag)
    {
        if (toys.Remove(id, out var old)) old.Obj.Destroy();
        if (LobbyToy.Create(skinId, Obj, start.Position, start.Rotation) is not { } toy) return null;
        myTouch.Copy<ModelButton>(toy.Obj).OnClick += toy.Touch;
        // Show no price if the room is displayed on its own, without the robot, because nothing is for sale then.
        if (RobotSignLayer.Instance is { } layer && !MeManager.MainPlayer!.ExistCollection(id))
            myPrice.Copy<ToyPrice>(layer.Obj).Init(toy, tag);
        toys[id] = toy;
        return toy;
    }

    /// <summary>Makes one of the toys play an animation every few seconds.</summary>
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
