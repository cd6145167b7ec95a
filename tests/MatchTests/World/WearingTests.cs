/*
 * Checks items that a toy wears, with one toy and one pair of skates that the constructor sets up
 * for each test. PutOn starts the two linked actions, one on the wearer and one on the item, and
 * EndAt later takes the item off and lays it down. While it is worn, the item's own object is
 * hidden and a BoneAttachment on the toy stands in for it.
 */
using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>Hats, skates and other items that toys wear.</summary>
public class WearingTests : MatchTest
{
    readonly Accessory skates;

    public WearingTests()
    {
        var match = new SampleMatch
        {
            Mode = 10, Toys = [new() { ClassId = 110, Name = "Pip" }],
            Things = [new() { ClassId = 1031, Name = "Skates", Pos = new(2, 0, -2) }],
        };
        EnterSample(match, 3 * Frame);
        skates = GameObjectManager.Instance!.myObjectList.OfType<Accessory>().Single();
    }

    /// <summary>
    /// Inactive objects count too, so an attachment that was merely hidden and not removed is still
    /// found.
    /// </summary>
    static bool IsWornOnScreen => Scenes.Find<BoneAttachment>(includeInactive: true) != null;

    ActionEntity PutOn()
    {
        // This action is stamped first because the item's action refers to it by its cookie. The
        // item's action is returned, as that is the one to end when the item is taken off.
        var wear = Stamp(new WearAccessoryActionEntity { AccessoryId = skates.myEntity!.Id });
        var worn = Stamp(new AccessoryWearedActionEntity { CharacterId = Me.myEntity!.Id, WearCookie = wear.Cookie });
        Me.myActionAgent.DoAction(wear);
        skates.myActionAgent.DoAction(worn);
        Run(Frame);
        return worn;
    }

    [Fact]
    public void A_worn_item_shows_only_on_its_wearer_and_helps_them_until_it_lies_on_the_floor_again()
    {
        var toy = Me.myCharacterEntity!;
        var speed = toy.GetProp(PropType.SpeedScale);
        var worn = PutOn();
        Assert.True(IsWornOnScreen);
        Assert.False(skates.Visible);
        Assert.Equal((800, Me, toy.Id), (toy.GetProp(PropType.SpeedScale) - speed, skates.myOwner, skates.myAccessoryEntity!.OwnerId));
        Assert.Equal([skates], Me.myEquipAgent.GetAllAccessory());
        Assert.Equal([skates.myEntity!.Id], toy.AccessoryList);

        EndAt(skates, worn.Cookie, new(3, 0, -2));
        Run(2);
        Assert.False(IsWornOnScreen);
        Assert.True(skates.Visible);
        // The bonus of 800 must be taken away again exactly, or it would add up each time.
        Assert.Equal(speed, toy.GetProp(PropType.SpeedScale));
        Assert.Empty(toy.AccessoryList);
        Assert.Empty(Me.myEquipAgent.GetAllAccessory());
        Assert.True(Vector3.Distance(new(3, 0, -2), skates.Obj.Position) < 0.01f, $"The skates are at {skates.Obj.Position}.");
        Assert.Equal([], Errors);
    }

    /// <summary>The item hops there from its wearer, so it is still elsewhere when it is taken off.</summary>
    [Fact]
    public void Leaves_stir_where_a_dropped_item_lands_and_not_where_its_wearer_stood()
    {
        Run(3);
        var terrain = Game.GridTerrain!;
        var grass = terrain.Grid2Vector(terrain.GridTerrainDict.First(cell => cell.Value.Info.Type == GridTerrainType.Grass).Key);
        // Goes from bare ground to grass and then back, so only the landing place can explain the
        // leaves. The second round also needs the leaves of the first to be gone after a second.
        foreach (var (from, to) in new[] { (Vector3.Zero, grass), (grass, Vector3.Zero) })
        {
            Me.SetPosition(from);
            EndAt(skates, PutOn().Cookie, to);
            Run(1);
            Assert.Equal(to == grass, Scenes.All<TriggerInfo>().Any(effect => effect.Obj.Name.StartsWith("InGrass")));
        }
    }

    [Fact]
    public void A_worn_item_disappears_with_its_wearer()
    {
        PutOn();
        // Only the wearer is destroyed. The attachment must go with it, without any message about
        // the skates.
        GameObjectManager.Instance!.DestroyGameObject(Me.myEntity!.Id, immediate: true);
        Run(1);
        Assert.False(IsWornOnScreen);
    }
}
