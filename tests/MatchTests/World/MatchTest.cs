using System.Numerics;
using Base;
using Client;
using Common;
using Engine;
using KeelNetClient;

namespace MatchTests.World;

/// <summary>A running match without a server: the test sends what the server would, on a clock that it turns.</summary>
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
        // Another test may have left its own, in another language.
        Preferences.Current = new Preferences();
        SampleState.Begin(time: Clock);
    }

    protected static Game Game => MeManager.MainGame!;
    protected static MyCharacter Me => MeManager.MainCharacter!;

    /// <summary>Enters a match in which toys stand at the given places; the first is the own one.</summary>
    protected void Enter(params Vector3[] places)
    {
        var toys = places.Select((place, i) => new SampleMatch.Toy { ClassId = 110, Name = $"Toy {i}", Faction = i % 2, Pos = place });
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
            Clock.Turn(Frame);
            Loop.Step(Frame);
        }
    }

    protected static MyCharacter Toy(int number) => MyGame.Instance!.myCharacters[number].MyCharacter!;

    /// <summary>Tells the client what a server would.</summary>
    protected static void Tell<T>(GameMessageData message) where T : MsgGameBase, new()
    {
        message.NowTime = TimeManager.Instance.GetTime();
        new T().OnMessage(new NetMessage(0, data: message));
    }

    /// <summary>Lets a toy or a thing do what a record of the server says.</summary>
    /// <returns>The record, complete.</returns>
    protected T Do<T>(IActionAgentObject doer, T action, params ActionEndInfo[] ends) where T : ActionEntity
    {
        doer.GetActionAgent().DoAction(Record(action, ends));
        return action;
    }

    /// <summary>A status comes over a toy, and lasts until something ends it.</summary>
    protected void Do(MyCharacter toy, MyActionType status) => Do(toy, new StatusActionEntity { ActionType = status, Time = -1 });

    /// <summary>Ends what a record has begun, and says where the toy or thing is then.</summary>
    protected static void EndAt(IActionAgentObject doer, int cookie, Vector3 place, Quaternion? look = null) =>
        doer.GetActionAgent().EndActionByEndInfo(new PosActionEndInfo { Cookie = cookie, Pos = place, Rot = look ?? Quaternion.Identity });

    /// <summary>Completes a record as a server does.</summary>
    protected T Record<T>(T action, params ActionEndInfo[] ends) where T : ActionEntity
    {
        action.Cookie = ++lastCookie;
        action.StartTime = TimeManager.Instance.GetTime();
        action.EndInfoList.AddRange(ends);
        return action;
    }

    /// <summary>A run at a toy's own speed.</summary>
    protected MoveActionEntity Walk(MyCharacter toy, Vector3 dir, Vector3? from = null)
    {
        var entity = toy.myCharacterEntity!;
        return Record(new MoveActionEntity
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
        GC.SuppressFinalize(this);
    }
}
