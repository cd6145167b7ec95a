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
/// Lets things happen in a sample match at their times, as messages of the server. What somebody does is the record of an action:
/// <code>
/// "Does": [ { "At": 0.5, "For": 1, "Record": "StatusActionEntity", "ActionType": "Stun" } ]
/// </code>
/// <c>At</c> counts in seconds from when the match is shown. <c>For</c> ends the action after so many; without it, it ends by itself or not at all.
/// Places and directions that aren't written are those of whoever does it, at that moment. Anything else that a server can tell is named by the class
/// that handles it:
/// <code>
/// "Happens": [ { "At": 1, "Message": "MsgFactionScoreUpdate", "Faction": 1, "Score": 24 } ]
/// </code>
/// Where a record wants the number of a toy or thing, its name can be written.
/// </summary>
sealed class SampleEvents : Component
{
    /// <summary>Those of the toys' first actions lie below.</summary>
    const int FirstCookie = 1000;

    readonly PriorityQueue<Action, (float At, int Order)> waiting = new();
    float time;
    int lastCookie = FirstCookie;

    public static void Begin(SampleMatch match, SampleReader reader)
    {
        if (match.Happens.Count == 0 && match.All.All(thing => thing.Does.Count == 0)) return;
        var obj = new SceneObject(nameof(SampleEvents));
        obj.Keep();
        var events = obj.Add<SampleEvents>();
        foreach (var thing in match.All)
            foreach (var deed in thing.Does) events.Plan(thing.Id, deed, reader);
        foreach (var message in match.Happens) events.Plan(message, reader);
    }

    protected override void EachFrame()
    {
        if (MeManager.MainGame is not { Applyed: true }) return;
        while (waiting.TryPeek(out _, out var next) && next.At <= time) waiting.Dequeue()();
        time += Time.Delta;
    }

    void Plan(int entity, JsonObject deed, SampleReader reader)
    {
        var (at, length) = (Take(deed, "At") ?? 0, Take(deed, "For"));
        var action = (ActionEntity)reader.Read(deed, typeof(ActionEntity));
        action.Cookie = ++lastCookie;
        if (action is TimedActionEntity { Time: 0 } timed) timed.Time = length ?? -1;
        if (action is CharacterTimedActionEntity { Time: 0 } own) own.Time = length ?? -1;
        At(at, () =>
        {
            action.StartTime = TimeManager.Instance.GetTime();
            if (GameObjectManager.Instance!.GetObject(entity) is { } obj) Place(action, obj.Obj);
            Tell(new MsgGameAction(), new ActionMsg { EntityId = entity, Action = action });
        });
        if (length is { } seconds)
            At(at + seconds, () => Tell(new MsgGameActionEnd(), new ActionEndMsg { EntityId = entity, EndInfo = new ActionEndInfo { Cookie = action.Cookie } }));
    }

    void Plan(JsonObject message, SampleReader reader)
    {
        var at = Take(message, "At") ?? 0;
        var name = message.Remove("Message", out var written) ? (string)written! : "";
        var handlers = typeof(MsgGameBase).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(MsgGameBase))).ToArray();
        var handler = Array.Find(handlers, type => type.Name == name)
            ?? throw new InvalidDataException($"No class {name} handles a message of the match.{Spelling.Hint(name, handlers.Select(type => type.Name))}");
        var record = handler.BaseType is { IsGenericType: true } known ? known.GetGenericArguments()[0] : typeof(GameMessageData);
        var data = (GameMessageData)reader.Read(message, record);
        At(at, () => Tell((MsgGameBase)Activator.CreateInstance(handler)!, data));
    }

    void At(float at, Action action) => waiting.Enqueue(action, (at, waiting.Count));

    static void Tell(MsgGameBase handler, GameMessageData data)
    {
        data.NowTime = TimeManager.Instance.GetTime();
        handler.OnMessage(new NetMessage(0, data: data));
    }

    static float? Take(JsonObject from, string name) => from.Remove(name, out var value) ? value.Deserialize<float>() : null;

    /// <summary>Sets the places and directions that aren't written.</summary>
    static void Place(ActionEntity action, SceneObject obj)
    {
        foreach (var field in action.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (field.FieldType == typeof(Quaternion) && (Quaternion)field.GetValue(action)! == default) field.SetValue(action, obj.Rotation);
            else if (field.FieldType == typeof(Vector3) && (Vector3)field.GetValue(action)! == default)
            {
                if (field.Name is "Pos" or "StartPos") field.SetValue(action, obj.Position);
                else if (field.Name is "Dir" or "HitDir") field.SetValue(action, obj.Forward);
            }
    }
}
