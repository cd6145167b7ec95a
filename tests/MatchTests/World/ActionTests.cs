using System.Collections;
using System.Numerics;
using System.Reflection;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>How actions replace each other, and what they learn about their end.</summary>
public class ActionTests : MatchTest
{
    class Nonsense : ActionEntity;

    readonly List<string> told = [];

    ActionAgent Agent => Me.myActionAgent;

    void Listen()
    {
        Agent.OnActionStart += (_, action) => told.Add($"+{action.myType}");
        Agent.OnActionEnd += (_, action, isBreak) => told.Add($"-{action!.myType}{(isBreak ? "!" : "")}");
        Agent.OnActionStateChanged += _ => told.Add("changed");
    }

    [Fact]
    public void A_new_action_ends_those_that_can_not_run_beside_it()
    {
        Enter(new Vector3(2, 0, 3));
        Listen();
        var walk = Walk(Me, Vector3.UnitX);
        Agent.DoAction(walk);
        Assert.True(Agent.IsCurrentOnlyActionType(MyActionType.Move));

        // A record that names the old action breaks it off; one that doesn't takes its place in silence.
        Do(Me, new StatusActionEntity { ActionType = MyActionType.Die, Time = -1 }, new ActionEndInfo { Cookie = walk.Cookie });
        Assert.False(Agent.CanDoAction(MyActionType.Move));
        Assert.Equal(["+Move", "-Move!", "+Die"], told);
        Assert.Equal([MyActionType.Die], Agent.myHandler!.Actions.Select(action => action!.ActionType));
        Run(2 * Frame);
        Assert.Equal("changed", told[^1]);
        Assert.Equal(1, told.Count(line => line == "changed"));

        told.Clear();
        Agent.EndActionByCookie(-1);
        Agent.EndActionByType(MyActionType.Die, isBreak: false);
        Run(2 * Frame);
        Assert.Equal(["-Die"], told);
        Assert.True(Agent.IsCurrentIdle);
    }

    [Fact]
    public void Timed_actions_end_by_the_clock_of_the_match_however_late_they_are_heard_of()
    {
        Enter(new Vector3(2, 0, 3));
        var status = Record(new StatusActionEntity { ActionType = MyActionType.Status, Time = 1 });
        status.StartTime -= 600;
        Agent.DoAction(status);
        Do(Me, MyActionType.Status);
        Run(0.3);
        Assert.Equal(2, Agent.GetCurrentCountByActionType(MyActionType.Status));
        Run(0.2);
        Assert.Equal(1, Agent.GetCurrentCountByActionType(MyActionType.Status));

        Listen();
        Do(Me, new ImmediateActionEntity { ActionType = MyActionType.Damage });
        Assert.Equal(["-Damage", "+Damage"], told);
        Assert.False(Agent.IsCurrentActionType(MyActionType.Damage));
    }

    [Fact]
    public void What_shows_an_action_ends_with_it_and_when_its_toy_leaves_the_match()
    {
        Enter(new Vector3(2, 0, 3), new Vector3(4, 0, 3));
        var drift = Do(Me, new DriftingActionEntity { StartPos = Me.Obj.Position, EffectID = 41002 });
        Do(Toy(1), new DriftingActionEntity { StartPos = Toy(1).Obj.Position, EffectID = 41002 });
        Assert.Equal(2, Scenes.All<TriggerInfo>().Count(IsShown));
        Agent.EndActionByCookie(drift.Cookie);
        Tell<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = Toy(1).myEntity!.Id });
        Run(0.5);
        Assert.DoesNotContain(Scenes.All<TriggerInfo>(), IsShown);

        static bool IsShown(TriggerInfo effect) => effect.Obj.Name.StartsWith("41002");
    }

    [Fact]
    public void Who_lay_knocked_out_when_the_line_was_lost_does_not_fall_again_when_it_is_back()
    {
        Enter(new Vector3(2, 0, 3), new Vector3(4, 0, 3));
        var fallen = Toy(1);
        Do(fallen, new DieActionEntity { UseDefTrigger = true, UseDefAnimation = true, HitDir = Vector3.UnitX });
        Run(0.3);
        Assert.True(fallen.Visible && Shows("KnockOut"));
        Run(3);
        fallen.myActionAgent.RefreshActions();
        Run(2 * Frame);
        Assert.False(fallen.Visible || Shows("KnockOut") || Shows("LastPuff"));
        Assert.Empty(Errors);

        static bool Shows(string name) => Scenes.All<TriggerInfo>().Any(effect => effect.Obj.Name.StartsWith(name));
    }

    [Fact]
    public void A_listener_that_fails_ends_nothing_and_keeps_it_from_nobody()
    {
        Enter(new Vector3(2, 0, 3));
        Agent.OnActionStart += (_, _) => throw new InvalidOperationException("I can't.");
        Listen();
        Agent.DoAction(Walk(Me, Vector3.UnitX));
        Assert.Equal(["+Move"], told);
        Assert.True(Agent.IsCurrentMove);
        Assert.Contains("I can't.", Assert.Single(Errors));

        // Whoever is knocked out stays down, whatever the interface makes of it.
        Me.OnDie += (_, _) => throw new InvalidOperationException("I can't.");
        Do(Me, new DieActionEntity());
        Assert.True(Agent.IsCurrentDie);
    }

    [Fact]
    public void Every_record_has_an_action_that_shows_it()
    {
        Enter(new Vector3(2, 0, 3));
        Assert.All(Kinds, kind => Assert.NotNull(ActionUtils.CreateActionByEntity(Make(kind), Agent)));
        Assert.Empty(Errors);
    }

    static IEnumerable<Type> Kinds =>
        typeof(ActionEntity).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(ActionEntity)) && !type.IsAbstract);

    static ActionEntity Make(Type kind) => (ActionEntity)Activator.CreateInstance(kind)!;

    [Fact]
    public void Whatever_a_server_lets_a_toy_do_afterwards_it_is_as_it_was()
    {
        Enter(new Vector3(2, 0, 3));
        var before = Me.myCharacterEntity!.PropDict.ToDictionary();
        var faults = new List<string>();
        foreach (var type in Kinds.Where(IsOfToys))
        {
            var record = Record(Make(type));
            foreach (var field in type.GetFields())
                if (Something(field, field.Name, field.GetValue(record)) is { } value) field.SetValue(record, value);
            Agent.DoAction(record);
            Run(0.1);
            Agent.RefreshActions();
            Run(0.1);
            Agent.EndActionByCookie(record.Cookie);
            Agent.ClearAction();
            Run(2 * Frame);
            if (Errors.Count > 0 || !IsAsBefore()) faults.Add($"{type.Name}: {Errors.FirstOrDefault()}");
            Errors.Clear();
            Me.SetHp(CharacterEntity.FullHp);
        }
        Assert.Empty(faults);

        bool IsAsBefore()
        {
            if (!Me.Visible || !Me.myMoveAgent.GetMoveEnable() || !float.IsFinite(Me.Obj.Position.Length())) return false;
            return before.All(prop => Me.myCharacterEntity!.GetProp(prop.Key) == prop.Value);
        }

        // Those need a thing that is there.
        static bool IsOfToys(Type type)
        {
            if (type == typeof(AimActionEntity) || type == typeof(RidePlaneActionEntity) || type.Name.StartsWith("Item")) return false;
            return !type.IsSubclassOf(typeof(WeaponActionEntity)) && !type.IsSubclassOf(typeof(AccessoryActionEntity));
        }

        static object? Something(FieldInfo field, string name, object? value) => value switch
        {
            string or null when name.EndsWith("TrackName") => "line",
            null when name == nameof(AdditionPropActionEntity.LevelType) => "flat",
            null when field.FieldType.IsAssignableTo(typeof(IList)) => Activator.CreateInstance(field.FieldType),
            0f when !name.StartsWith("Start") => 0.5f,
            Quaternion rotation when rotation == default => Quaternion.Identity,
            Vector3 when name.EndsWith("Dir") => Vector3.UnitX,
            Vector3 when name.EndsWith("Pos") => new Vector3(2, 0, 3),
            _ => null,
        };
    }

    [Fact]
    public void A_fresh_record_rebuilds_the_actions_and_unknown_ones_stop_nothing()
    {
        Enter(new Vector3(2, 0, 3));
        Agent.DoAction(Walk(Me, Vector3.UnitX));
        var fresh = new ActionHandlerCharacter();
        fresh.Actions.AddRange([new Nonsense(), Record(new StatusActionEntity { ActionType = MyActionType.Status, Time = -1 })]);
        var rebuilding = false;
        Agent.OnActionStart += (_, _) => rebuilding = Agent.IsRebuilding;
        ((IWorldObject)Me).RefreshActions(fresh);
        Assert.True(rebuilding);
        Assert.False(Agent.IsRebuilding);
        Assert.Equal([MyActionType.Status], Agent.myCurrentActionList.Select(action => action.myType));
        Assert.Single(fresh.Actions);
        Assert.Equal(["Unknown action type, entity: Nonsense"], Errors);
    }

    [Fact]
    public void An_inactive_toy_shows_nothing_but_its_record_changes()
    {
        Enter(new Vector3(2, 0, 3));
        Agent.DoAction(Walk(Me, Vector3.UnitX));
        Listen();
        Me.Obj.Active = false;
        Do(Me, new StatusActionEntity { ActionType = MyActionType.Status, Time = -1, PropKeys = [PropType.Attack], PropValues = [3] });
        Agent.EndActionByType(MyActionType.Move, isBreak: true);
        Assert.Empty(told);
        Assert.Equal(3, Me.GetBattleProp(PropType.Attack));
        Agent.EndActionByType(MyActionType.Status, isBreak: true);
        Assert.Equal(0, Me.GetBattleProp(PropType.Attack));
        Assert.Empty(Agent.myHandler!.Actions);
    }
}
