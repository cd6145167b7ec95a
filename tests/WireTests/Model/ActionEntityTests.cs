/*
 * Checks how statuses and other actions of an entity are serialised. `RoundTrip` clones a record
 * and demands exactly the same class back, and the tests then look at the fields that survive,
 * those that return to their defaults and those rebuilt on arrival. Two tests work on the raw
 * bytes, to fix the layout and to damage a name.
 */
using Common;

namespace WireTests.Model;

public class ActionEntityTests
{
    readonly TestMatch match = new();

    static T RoundTrip<T>(T record) where T : MySerializable => Assert.IsType<T>(record.Clone());

    [Fact]
    public void A_status_without_a_source_and_with_properties_has_these_bytes()
    {
        var status = new FrozenActionEntity
        {
            Cookie = 1, StartTime = 2, Time = -1, SourceProp = { [PropType.Attack] = 3 },
            PropKeys = [PropType.Speed], PropValues = [-5], EndInfoList = { new ActionEndInfo { Cookie = 9 }, null },
        };
        // The list of ends shows how nested records look: after the count 02000000, the first is
        // its type number 2003 and cookie 09000000, and null is just 0000. FBFFFFFF near the end
        // is the property value -5.
        Assert.Equal("""
            7C00 01000000 3F000000 0200000000000000 02000000 2003 09000000 0000
            000080BF 01000000 01000000 03000000
            00000000 00000000 00 01000000 0500 FBFFFFFF 00000000 00000000 01
            """.Replace(" ", "").Replace("\n", ""), Convert.ToHexString(SerializeUtils.Serialize(status)!));
        var copy = RoundTrip(status);
        // The source was never set, yet the copy has one with id 0, and `Props` is filled from the
        // pairs of keys and values.
        Assert.Equal((0, -5), (copy.SourceInfo!.Id, copy.Props[PropType.Speed]));
        Assert.Equal([9, null], copy.EndInfoList.Select(end => end?.Cookie));
    }

    [Fact]
    public void A_shield_is_written_with_the_names_of_the_statuses_that_it_blocks()
    {
        // 9999 has no name in the enum and still has to arrive unchanged.
        var shield = RoundTrip(new ShieldActionEntity { FilterStatusList = [MyActionType.Freeze, MyActionType.Stun, (MyActionType)9999] });
        Assert.Equal([MyActionType.Freeze, MyActionType.Stun, (MyActionType)9999], shield.FilterStatusList);
        var bytes = SerializeUtils.Serialize(new ShieldActionEntity { FilterStatusList = [MyActionType.Freeze] })!;
        Assert.Equal("Freeze"u8.ToArray(), bytes[^6..]);
        // Turns the final name into "Freezr", which matches no status, so the whole record is
        // refused.
        bytes[^1] = (byte)'r';
        Assert.Null(SerializeUtils.Deserialize(bytes));
    }

    [Fact]
    public void Each_tier_of_a_status_adds_its_properties()
    {
        var status = RoundTrip(new TierStatusActionEntity { Tier = 3, PropKeys = [PropType.Attack], PropValues = [500] });
        // Three tiers of 500 each make 1500.
        Assert.Equal(1500, status.Props[PropType.Attack]);
    }

    [Fact]
    public void Fields_that_are_not_serialized_arrive_with_their_defaults()
    {
        Assert.Equal(0.33f, RoundTrip(new CatchedWithDamageByWeaponPartActionEntity { DamageInterval = 5 }).DamageInterval);
        Assert.Equal(0, RoundTrip(new WeaponPartFlyTraceActionEntity { LinkedActionId = 5 }).LinkedActionId);
        Assert.Equal(10, new FallActionEntity().Grivaty);
        Assert.Equal(-1, RoundTrip(new CatchCharacterActionEntity()).ShieldActionCookie);
        // This action is not sent at all: serialising it gives null.
        Assert.Null(SerializeUtils.Serialize(new NavMoveActionEntity()));
    }

    [Fact]
    public void The_action_handler_tells_what_an_entity_is_doing()
    {
        var handler = new ActionHandlerCharacter();
        // A handler without actions counts as idle; adding a move ends that, also after a round
        // trip.
        Assert.True(handler.IsCurrentActionType(MyActionType.Idle));
        handler.Actions.Add(new MoveActionEntity());
        handler = RoundTrip(handler);
        Assert.False(handler.IsCurrentIdle);
        Assert.True(handler.IsCurrentActionType(MyActionType.Move));
        Assert.False(handler.IsCurrentActionType(MyActionType.Idle));
    }
}
