using System.Numerics;
using Base;
using Client;
using Common;
using Engine;
using KeelNetClient;

namespace MatchTests.World;

/// <summary>A running match without a server: the test delivers the server's messages and turns the clock.</summary>
public abstract class MatchTest : IDisposable
{
    protected const double Frame = 1 / 60.0;

    protected readonly ManualClock Clock = new();
    protected readonly List<string> Errors = [];
    int lastCookie = 100;

    protected MatchTest()
    {
        Loop.Log = new Log(null);
        Loop.Log.MessageLogged += (level, message) => { if (level == LogLevel.Error) Errors.Add(message); };
        SampleState.Begin(time: Clock);
    }

    protected static Game Game => MeManager.MainGame!;
    protected static MyCharacter Me => MeManager.MainCharacter!;

    /// <summary>Enters a match with toys at the given positions. The first one is the player's.</summary>
    protected void Enter(params Vector3[] positions)
    {
        var toys = positions.Select((pos, i) => new SampleMatch.Toy { ClassId = 110, Name = $"Toy {i}", Faction = i % 2, Pos = pos });
        EnterSample(new SampleMatch { Mode = 10, Toys = [.. toys] }, 3 * Frame);
    }

    protected void EnterSample(SampleMatch match, double seconds = 4 * Frame)
    {
        match.Enter();
        Scenes.Load(match.Scene);
        Run(seconds);
    }

    protected void Run(double seconds)
    {
        for (; seconds > Frame / 2; seconds -= Frame)
        {
            Clock.Advance(Frame);
            Loop.Step(Frame);
        }
    }

    protected static MyCharacter Toy(int index) => MyGame.Instance!.myCharacters[index].MyCharacter!;

    /// <summary>Delivers a message to the client as if the server had sent it.</summary>
    protected static void Receive<T>(GameMessageData message) where T : MsgGameBase, new()
    {
        message.NowTime = TimeManager.Instance.GetTime();
        new T().OnMessage(new NetMessage(0, data: message));
    }

    /// <summary>Starts an action on a toy or an item, as the server does.</summary>
    /// <returns>The action, with its cookie and start time.</returns>
    protected T Do<T>(IActionAgentObject target, T action, params ActionEndInfo[] ends) where T : ActionEntity
    {
        target.GetActionAgent().DoAction(Stamp(action, ends));
        return action;
    }

    /// <summary>Starts a status that lasts until something ends it.</summary>
    protected void Do(MyCharacter toy, MyActionType status) => Do(toy, new StatusActionEntity { ActionType = status, Time = -1 });

    /// <summary>Ends an action, and puts the toy or item where it is then.</summary>
    protected static void EndAt(IActionAgentObject target, int cookie, Vector3 pos, Quaternion? rotation = null) =>
        target.GetActionAgent().EndActionByEndInfo(
            new PosActionEndInfo { Cookie = cookie, Pos = pos, Rot = rotation ?? Quaternion.Identity });

    /// <summary>Fills in what the server adds to an action: cookie, start time, and the ends of the actions that it replaces.</summary>
    protected T Stamp<T>(T action, params ActionEndInfo[] ends) where T : ActionEntity
    {
        action.Cookie = ++lastCookie;
        action.StartTime = TimeManager.Instance.GetTime();
        action.EndInfoList.AddRange(ends);
        return action;
    }

    /// <summary>Creates the action of a toy that runs at its own speed.</summary>
    protected MoveActionEntity Walk(MyCharacter toy, Vector3 dir, Vector3? from = null)
    {
        var entity = toy.myCharacterEntity!;
        return Stamp(new MoveActionEntity
        {
            StartPos = from ?? toy.Obj.Position, Dir = dir, Speed = entity.GetSpeed(rush: false),
            TurnTime = entity.GetProp(PropType.TurnTime),
            Acc = entity.GetProp(PropType.Acceleration), Dec = entity.GetProp(PropType.Deceleration),
        });
    }

    public virtual void Dispose()
    {
        MeManager.Instance.ResetAll();
        Loop.Reset();
        Loop.Log = Log.Console;
        Preferences.Current = new Preferences();
        GC.SuppressFinalize(this);
    }
}
