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
/// <c>At</c> counts in seconds from when the match is shown. <c>For</c> ends the action after so many; without it, it ends by itself or not
/// at all. Places and directions that aren't written are those of whoever does it, at that moment. Anything else that a server can tell is
/// named by the class that handles it:
/// <code>
/// "Happens": [ { "At": 1, "Message": "MsgFactionScoreUpdate", "Faction": 1, "Score": 24 } ]
/// </code>
/// Where a record wants the number of a toy or thing, its name can be written.
/// </summary>
sealed class SampleEvents : Component
{
    /// <summary>Those of the toys' first actions lie below.</summary>
    const int FirstCookie = 1000;

    readonly PriorityQueue<Action, (float At, int Order)> scheduled = new();
    float time;
    int lastCookie = FirstCookie;

    public static void Begin(SampleMatch match, SampleReader reader)
    {
        if (match.Happens.Count == 0 && match.All.All(thing => thing.Does.Count == 0)) return;
        var obj = new SceneObject(nameof(SampleEvents));
        obj.KeepAcrossScenes();
        var events = obj.Add<SampleEvents>();
        foreach (var thing in match.All)
            foreach (var deed in thing.Does) events.Schedule(thing.Id, deed, reader);
        foreach (var message in match.Happens) events.Schedule(message, reader);
    }

    protected override void EachFrame()
    {
        if (MeManager.MainGame is not { Applyed: true }) return;
        while (scheduled.TryPeek(out _, out var next) && next.At <= time) scheduled.Dequeue()();
        time += Time.Delta;
    }

    void Schedule(int entity, JsonObject deed, SampleReader reader)
    {
        var at = ExtractNumber(deed, "At") ?? 0;
        var length = ExtractNumber(deed, "For");
        var action = (ActionEntity)reader.Read(deed, typeof(ActionEntity));
        lastCookie++;
        action.Cookie = lastCookie;
        if (action is TimedActionEntity { Time: 0 } timed) timed.Time = length ?? -1;
        if (action is CharacterTimedActionEntity { Time: 0 } own) own.Time = length ?? -1;
        At(at, () =>
        {
            action.StartTime = TimeManager.Instance.GetTime();
            if (GameObjectManager.Instance!.GetObject(entity) is { } obj) Place(action, obj.Obj);
            Dispatch(new MsgGameAction(), new ActionMsg { EntityId = entity, Action = action });
        });
        if (length == null) return;
        var end = new ActionEndMsg { EntityId = entity, EndInfo = new ActionEndInfo { Cookie = action.Cookie } };
        At(at + length.Value, () => Dispatch(new MsgGameActionEnd(), end));
    }

    void Schedule(JsonObject message, SampleReader reader)
    {
        var at = ExtractNumber(message, "At") ?? 0;
        var name = message.Remove("Message", out var written) ? (string)written! : "";
        var handler = FindHandler(name);
        var record = handler.BaseType is { IsGenericType: true } known ? known.GetGenericArguments()[0] : typeof(GameMessageData);
        var data = (GameMessageData)reader.Read(message, record);
        At(at, () => Dispatch((MsgGameBase)Activator.CreateInstance(handler)!, data));
    }

    static Type FindHandler(string name)
    {
        var all = typeof(MsgGameBase).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(MsgGameBase)));
        var handlers = all.ToDictionary(type => type.Name);
        return handlers.GetValueOrDefault(name)
            ?? throw new InvalidDataException($"No class {name} handles a message of the match.{Spelling.Hint(name, handlers.Keys)}");
    }

    void At(float at, Action action) => scheduled.Enqueue(action, (at, scheduled.Count));

    static void Dispatch(MsgGameBase handler, GameMessageData data)
    {
        data.NowTime = TimeManager.Instance.GetTime();
        handler.OnMessage(new NetMessage(0, data: data));
    }

    static float? ExtractNumber(JsonObject from, string name) => from.Remove(name, out var value) ? value.Deserialize<float>() : null;

    /// <summary>Sets the places and directions that aren't written.</summary>
    static void Place(ActionEntity action, SceneObject obj)
    {
        foreach (var field in action.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            object? own = field.GetValue(action) switch
            {
                Quaternion written when written == default => obj.Rotation,
                Vector3 written when written == default && field.Name is "Pos" or "StartPos" => obj.Position,
                Vector3 written when written == default && field.Name is "Dir" or "HitDir" => obj.Forward,
                _ => null,
            };
            if (own != null) field.SetValue(action, own);
        }
    }
}
