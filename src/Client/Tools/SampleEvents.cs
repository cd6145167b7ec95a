using System.Numerics;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using Base;
using Common;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>
/// Runs the timed events of a sample match, as if a server had sent them. An action of a toy or thing is written as its record:
/// <code>
/// "Does": [ { "At": 0.5, "For": 1, "Record": "StatusActionEntity", "ActionType": "Stun" } ]
/// </code>
/// <c>At</c> is the time since the match was first shown, and <c>For</c> the duration, both in seconds. Without <c>For</c>, the action ends
/// on its own or not at all. Missing positions and directions are taken from the toy or thing at that moment. Any other server message is
/// written with the name of the class that handles it:
/// <code>
/// "Happens": [ { "At": 1, "Message": "MsgFactionScoreUpdate", "Faction": 1, "Score": 24 } ]
/// </code>
/// Wherever a record needs the id of a toy or thing, its name can be written instead.
/// </summary>
sealed class SampleEvents : Component
{
    /// <summary>Higher than the cookies of the match's initial actions.</summary>
    const int FirstCookie = 1000;

    readonly PriorityQueue<Action, (float At, int Order)> scheduledEvents = new();
    float elapsedSeconds;
    int lastCookie = FirstCookie;

    /// <param name="things">The toys and things whose actions start here. They are empty if the practice server starts the actions.</param>
    public static void Begin(IEnumerable<JsonObject> messages, IEnumerable<SampleMatch.Thing> things, SampleReader reader)
    {
        if (!messages.Any() && things.All(thing => thing.Does.Count == 0)) return;
        var obj = new SceneObject(nameof(SampleEvents));
        obj.KeepAcrossScenes();
        var events = obj.Add<SampleEvents>();
        foreach (var thing in things)
            foreach (var actionJson in thing.Does) events.Schedule(thing.Id, actionJson, reader);
        foreach (var message in messages) events.Schedule(message, reader);
    }

    protected override void EachFrame()
    {
        if (MeManager.MainGame is not { Applyed: true }) return;
        while (scheduledEvents.TryPeek(out _, out var priority) && priority.At <= elapsedSeconds) scheduledEvents.Dequeue()();
        elapsedSeconds += Time.Delta;
    }

    void Schedule(int entity, JsonObject actionJson, SampleReader reader)
    {
        var at = ExtractNumber(actionJson, "At") ?? 0;
        var duration = ExtractNumber(actionJson, "For");
        var action = (ActionEntity)reader.Read(actionJson, typeof(ActionEntity));
        lastCookie++;
        action.Cookie = lastCookie;
        if (action is TimedActionEntity { Time: 0 } timed) timed.Time = duration ?? -1;
        if (action is CharacterTimedActionEntity { Time: 0 } characterAction) characterAction.Time = duration ?? -1;
        ScheduleAt(at, () =>
        {
            action.StartTime = TimeManager.Instance.GetTime();
            if (GameObjectManager.Instance!.GetObject(entity) is { } obj) FillPositions(action, obj.Obj);
            Dispatch(new MsgGameAction(), new ActionMsg { EntityId = entity, Action = action });
        });
        if (duration == null) return;
        var end = new ActionEndMsg { EntityId = entity, EndInfo = new ActionEndInfo { Cookie = action.Cookie } };
        ScheduleAt(at + duration.Value, () => Dispatch(new MsgGameActionEnd(), end));
    }

    void Schedule(JsonObject message, SampleReader reader)
    {
        var at = ExtractNumber(message, "At") ?? 0;
        var name = message.Remove("Message", out var handlerName) ? (string)handlerName! : "";
        var handler = FindHandler(name);
        var record = handler.BaseType is { IsGenericType: true } baseType ? baseType.GetGenericArguments()[0] : typeof(GameMessageData);
        var data = (GameMessageData)reader.Read(message, record);
        ScheduleAt(at, () => Dispatch((MsgGameBase)Activator.CreateInstance(handler)!, data));
    }

    static Type FindHandler(string name)
    {
        var all = typeof(MsgGameBase).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(MsgGameBase)));
        var handlers = all.ToDictionary(type => type.Name);
        return handlers.GetValueOrDefault(name)
            ?? throw new InvalidDataException($"There is no message handler {name}.{Spelling.Hint(name, handlers.Keys)}");
    }

    void ScheduleAt(float at, Action action) => scheduledEvents.Enqueue(action, (at, scheduledEvents.Count));

    static void Dispatch(MsgGameBase handler, GameMessageData data)
    {
        data.NowTime = TimeManager.Instance.GetTime();
        handler.OnMessage(new NetMessage(0, data: data));
    }

    static float? ExtractNumber(JsonObject from, string name) => from.Remove(name, out var value) ? value.Deserialize<float>() : null;

    /// <summary>Fills in missing positions and directions from the object.</summary>
    static void FillPositions(ActionEntity action, SceneObject obj)
    {
        foreach (var field in action.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            object? value = field.GetValue(action) switch
            {
                Quaternion current when current == default => obj.Rotation,
                Vector3 current when current == default && field.Name is "Pos" or "StartPos" => obj.Position,
                Vector3 current when current == default && field.Name is "Dir" or "HitDir" => obj.Forward,
                _ => null,
            };
            if (value != null) field.SetValue(action, value);
        }
    }
}
