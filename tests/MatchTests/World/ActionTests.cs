/*
 * Checks the action agent of a toy in a running match: which actions it keeps, which events it
 * raises and what remains after an end or a rebuild. Each test calls Enter first, then hands
 * action entities to the agent directly or through the inherited Do, and lets frames pass with Run
 * where an effect needs time. Tests that care about the order of events call Listen, which writes
 * them to a shared log. Two tests find the action entities by reflection, so a new entity class is
 * covered without being listed here.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>How actions start, replace each other and end.</summary>
public class ActionTests : MatchTest
{
    /// <summary>
    /// An entity that no action class shows, for the test of unknown types. ActionTypes doesn't
    /// find it, because that searches the assembly of ActionEntity and this class belongs to the
    /// tests.
    /// </summary>
    class Nonsense : ActionEntity;

    readonly List<string> events = [];

    ActionAgent Agent => Me.myActionAgent;

    /// <summary>
    /// Logs a start as "+Type", a normal end as "-Type" and an interrupted one as "-Type!". It
    /// subscribes without ever unsubscribing, so a second call in a test would log everything
    /// twice. Actions started before the call leave no start line.
    /// </summary>
    void Listen()
    {
        Agent.OnActionStart += (_, action) => events.Add($"+{action.myType}");
        Agent.OnActionEnd += (_, action, isBreak) => events.Add($"-{action!.myType}{(isBreak ? "!" : "")}");
        Agent.OnActionStateChanged += _ => events.Add("changed");
    }

    [Fact]
    public void A_new_action_ends_those_that_cannot_run_in_parallel()
    {
        Enter(new Vector3(2, 0, 3));
        Listen();
        var walk = Walk(Me, Vector3.UnitX);
        Agent.DoAction(walk);
        Assert.True(Agent.IsCurrentOnlyActionType(MyActionType.Move));

        // A running action that the new one names in its end infos counts as interrupted. Others end normally.
        Do(Me, new StatusActionEntity { ActionType = MyActionType.Die, Time = -1 }, new ActionEndInfo { Cookie = walk.Cookie });
        Assert.False(Agent.CanDoAction(MyActionType.Move));
        Assert.Equal(["+Move", "-Move!", "+Die"], events);
        Assert.Equal([MyActionType.Die], Agent.myHandler!.Actions.Select(action => action!.ActionType));
        // The log above has no "changed" line yet, because that event waits for a later frame. It
        // then comes once, although one action ended and another started.
        Run(2 * Frame);
        Assert.Equal("changed", events[^1]);
        Assert.Equal(1, events.Count(line => line == "changed"));

        events.Clear();
        // This call and the next together log one normal end, so a cookie that fits no action does
        // no harm. Becoming idle adds no "changed" line.
        Agent.EndActionByCookie(-1);
        Agent.EndActionByType(MyActionType.Die, isBreak: false);
        Run(2 * Frame);
        Assert.Equal(["-Die"], events);
        Assert.True(Agent.IsCurrentIdle);
    }

    [Fact]
    public void Timed_actions_end_by_the_match_clock_however_late_they_arrive()
    {
        Enter(new Vector3(2, 0, 3));
        var status = Stamp(new StatusActionEntity { ActionType = MyActionType.Status, Time = 1 });
        // Moves the start 600 ms into the past, which leaves 0.4 s of the full second. Together
        // with the fresh action from Do there are thus two after 0.3 s and one after 0.5 s.
        status.StartTime -= 600;
        Agent.DoAction(status);
        Do(Me, MyActionType.Status);
        Run(0.3);
        Assert.Equal(2, Agent.GetCurrentCountByActionType(MyActionType.Status));
        Run(0.2);
        Assert.Equal(1, Agent.GetCurrentCountByActionType(MyActionType.Status));

        Listen();
        // An immediate action is over before DoAction returns, and its end is reported before its
        // start. A listener can't rely on the opposite order.
        Do(Me, new ImmediateActionEntity { ActionType = MyActionType.Damage });
        Assert.Equal(["-Damage", "+Damage"], events);
        Assert.False(Agent.IsCurrentActionType(MyActionType.Damage));
    }

    [Fact]
    public void The_effect_of_an_action_ends_with_it_or_when_its_toy_leaves_the_match()
    {
        Enter(new Vector3(2, 0, 3), new Vector3(4, 0, 3));
        var drift = Do(Me, new DriftingActionEntity { StartPos = Me.Obj.Position, EffectID = 41002 });
        Do(Toy(1), new DriftingActionEntity { StartPos = Toy(1).Obj.Position, EffectID = 41002 });
        // One effect for each toy. The first goes when its action is ended by cookie, the second
        // when the server's message removes the toy, whose action nobody ends here.
        Assert.Equal(2, Scenes.All<TriggerInfo>().Count(IsShown));
        Agent.EndActionByCookie(drift.Cookie);
        Receive<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = Toy(1).myEntity!.Id });
        Run(0.5);
        Assert.DoesNotContain(Scenes.All<TriggerInfo>(), IsShown);

        static bool IsShown(TriggerInfo effect) => effect.Obj.Name.StartsWith("41002");
    }

    [Fact]
    public void A_toy_that_is_already_knocked_out_does_not_fall_again_after_a_reconnect()
    {
        Enter(new Vector3(2, 0, 3), new Vector3(4, 0, 3));
        var fallen = Toy(1);
        Do(fallen, new DieActionEntity { UseDefTrigger = true, UseDefAnimation = true, HitDir = Vector3.UnitX });
        Run(0.3);
        Assert.True(fallen.Visible && IsPlaying("KnockOut"));
        Run(3);
        // Builds the actions again from their entities, long after the fall has played out. The
        // toy has to stay hidden, and neither the fall nor the last puff may play a second time.
        fallen.myActionAgent.RefreshActions();
        Run(2 * Frame);
        Assert.False(fallen.Visible || IsPlaying("KnockOut") || IsPlaying("LastPuff"));
        Assert.Empty(Errors);

        static bool IsPlaying(string name) => Scenes.All<TriggerInfo>().Any(effect => effect.Obj.Name.StartsWith(name));
    }

    [Fact]
    public void A_failing_listener_stops_neither_the_action_nor_the_other_listeners()
    {
        Enter(new Vector3(2, 0, 3));
        // Subscribed before Listen, so it runs first. An ordinary multicast call would stop at its
        // exception and "+Move" would be missing from the log, which means the agent has to call
        // its listeners one by one and report the failure.
        Agent.OnActionStart += (_, _) => throw new InvalidOperationException("I can't.");
        Listen();
        Agent.DoAction(Walk(Me, Vector3.UnitX));
        Assert.Equal(["+Move"], events);
        Assert.True(Agent.IsCurrentMove);
        Assert.Contains("I can't.", Assert.Single(Errors));

        // A toy that is knocked out stays down, even if a listener in the interface fails.
        Me.OnDie += (_, _) => throw new InvalidOperationException("I can't.");
        Do(Me, new DieActionEntity());
        Assert.True(Agent.IsCurrentDie);
    }

    [Fact]
    public void Every_action_entity_has_an_action_that_shows_it()
    {
        Enter(new Vector3(2, 0, 3));
        Assert.All(ActionTypes, type => Assert.NotNull(ActionUtils.CreateActionByEntity(Create(type), Agent)));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Abstract classes are left out because Create can't instantiate them. The others need a
    /// constructor without parameters.
    /// </summary>
    static IEnumerable<Type> ActionTypes =>
        typeof(ActionEntity).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(ActionEntity)) && !type.IsAbstract);

    static ActionEntity Create(Type type) => (ActionEntity)Activator.CreateInstance(type)!;

    [Fact]
    public void Every_action_that_a_server_may_start_leaves_the_toy_as_it_was()
    {
        Enter(new Vector3(2, 0, 3));
        // A copy, since the actions change the live dictionary and the comparison needs the values
        // from before the first of them.
        var before = Me.myCharacterEntity!.PropDict.ToDictionary();
        var failures = new List<string>();
        foreach (var type in ActionTypes.Where(IsForToys))
        {
            var action = Stamp(Create(type));
            // Fills fields that would otherwise be empty, so that the action has something to work
            // with. A null from SampleValue means that the field keeps its value, such as those
            // that Stamp has set.
            foreach (var field in type.GetFields())
                if (SampleValue(field, field.Name, field.GetValue(action)) is { } value) field.SetValue(action, value);
            Agent.DoAction(action);
            Run(0.1);
            // Rebuilds the action halfway, so that a property or a lock applied twice but undone
            // once shows up in the comparison below.
            Agent.RefreshActions();
            Run(0.1);
            Agent.EndActionByCookie(action.Cookie);
            Agent.ClearAction();
            Run(2 * Frame);
            // Failures are collected so that one run names all the types concerned. The text after
            // the colon is empty if the toy differs but no error was logged.
            if (Errors.Count > 0 || !IsAsBefore()) failures.Add($"{type.Name}: {Errors.FirstOrDefault()}");
            // Errors and health are reset here, or one type's failure would be blamed on the next.
            Errors.Clear();
            Me.SetHp(CharacterEntity.FullHp);
        }
        Assert.Empty(failures);

        bool IsAsBefore()
        {
            // The position may differ from the start, but the length is finite only if no
            // coordinate has become NaN or infinite.
            if (!Me.Visible || !Me.myMoveAgent.GetMoveEnable() || !float.IsFinite(Me.Obj.Position.Length())) return false;
            return before.All(prop => Me.myCharacterEntity!.GetProp(prop.Key) == prop.Value);
        }

        // These need an item or a weapon that exists.
        static bool IsForToys(Type type)
        {
            if (type == typeof(AimActionEntity) || type == typeof(RidePlaneActionEntity) || type.Name.StartsWith("Item")) return false;
            return !type.IsSubclassOf(typeof(WeaponActionEntity)) && !type.IsSubclassOf(typeof(AccessoryActionEntity));
        }

        // Goes by the current value first and the name second, and the first match wins. A float
        // of 0 named Speed becomes 0.5, while one named StartSpeed stays 0. Positions get the
        // place where the toy entered. A default quaternion is all zeros and no valid rotation, so
        // it becomes the identity.
        static object? SampleValue(FieldInfo field, string name, object? value) => value switch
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
    public void Refreshing_rebuilds_the_actions_and_skips_unknown_ones()
    {
        Enter(new Vector3(2, 0, 3));
        Agent.DoAction(Walk(Me, Vector3.UnitX));
        var fresh = new ActionHandlerCharacter();
        // The unknown entity comes first, to show that skipping it doesn't stop the rebuilding of
        // the one behind it. It is also removed from the handler's list, which ends with one
        // entry.
        fresh.Actions.AddRange([new Nonsense(), Stamp(new StatusActionEntity { ActionType = MyActionType.Status, Time = -1 })]);
        var rebuilding = false;
        // Reads the flag during the start event, where a listener can use it to tell a rebuilt
        // action from a new one. It is false again once the refresh returns.
        Agent.OnActionStart += (_, _) => rebuilding = Agent.IsRebuilding;
        ((IWorldObject)Me).RefreshActions(fresh);
        Assert.True(rebuilding);
        Assert.False(Agent.IsRebuilding);
        Assert.Equal([MyActionType.Status], Agent.myCurrentActionList.Select(action => action.myType));
        Assert.Single(fresh.Actions);
        Assert.Equal(["Unknown action type, entity: Nonsense"], Errors);
    }

    [Fact]
    public void An_inactive_toy_raises_no_events_but_its_properties_change()
    {
        Enter(new Vector3(2, 0, 3));
        Agent.DoAction(Walk(Me, Vector3.UnitX));
        Listen();
        Me.Obj.Active = false;
        // Keys and values belong together by index, so Attack rises by 3 while the action lasts.
        // Ending it has to take the 3 away even though no event is raised.
        Do(Me, new StatusActionEntity { ActionType = MyActionType.Status, Time = -1, PropKeys = [PropType.Attack], PropValues = [3] });
        Agent.EndActionByType(MyActionType.Move, isBreak: true);
        Assert.Empty(events);
        Assert.Equal(3, Me.GetBattleProp(PropType.Attack));
        Agent.EndActionByType(MyActionType.Status, isBreak: true);
        Assert.Equal(0, Me.GetBattleProp(PropType.Attack));
        Assert.Empty(Agent.myHandler!.Actions);
    }
}
