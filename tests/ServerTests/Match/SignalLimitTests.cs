/*
 * Two players share one match, and Anna's client sends each kind of signal while the test reads
 * the answer codes and counts what both clients received. A second test posts a stun to the
 * match's scheduler and asks for a dance during and after it. Requests are answered at once, but
 * messages to others are counted only after the world has run on.
 */
using Common;

namespace ServerTests;

/// <summary>Emotions, sprays, dances and voice messages between the players of a match.</summary>
public class SignalLimitTests
{
    [Fact]
    public void Only_owned_signals_are_sent_and_only_to_their_audience_and_not_too_often()
    {
        using var world = new TestWorld();
        var (anna, ben) = (MatchClient.Start(world.NewPlayer("anna").LogIn()), MatchClient.Start(world.NewPlayer("ben").LogIn()));
        anna.Player.Until(() => anna.Game.Started && ben.Game.Started);
        // The sides are not fixed here, so the expected audience of the voice message below
        // depends on this value.
        var areFriends = anna.Me!.Faction == ben.Me!.Faction;

        // Anna's client has already shown her emotion and spray, so the server sends them only to Ben.
        Assert.Equal(0, SendEmotion(1005));
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, SendEmotion(1005));
        // Lets the cool-down pass, so that the next refusal is about the unowned emotion 1024 and
        // not about timing.
        world.Run(1);
        Assert.Equal(ErrCode.PLAYER_PARAM_ID_ERROR, SendEmotion(1024));
        var dance = new ExtraAnimationRequest { AnimationId = 1100 };
        Assert.Equal(ErrCode.PLAYER_PARAM_ID_ERROR, anna.Ask(ReqType.GAME_EXTRA_ANIMATION, dance).Code);
        Assert.Equal(0, anna.Ask(ReqType.GAME_SPRAY, new SprayRequest { SprayId = 7, SprayURL = "../../secret" }).Code);
        Assert.Equal(0, anna.Ask(ReqType.GAME_VOICE_MSG, new VoiceMsgRequest { MsgType = VoiceMsgType.Help }).Code);
        Assert.NotEqual(0, ben.Ask(ReqType.GAME_VOICE_MSG, new VoiceMsgRequest { MsgType = VoiceMsgType.CrossRiver }).Code);
        world.Run(0.5);
        Assert.Equal([0, 1], CountReceived<EmotionMsg>());
        Assert.Equal([0, 1], CountReceived<SprayMsg>());
        Assert.Equal([1, areFriends ? 1 : 0], CountReceived<GameVoiceMsg>());

        // Whatever file name a client sends, the others get the spray of its player.
        var spray = ben.Received<SprayMsg>().Single();
        Assert.Equal((anna.Me.Id, anna.Player.Player!.SprayFileName), (spray.CharacterId, spray.URL));
        Assert.Empty(world.Log);

        int SendEmotion(int emotion) => anna.Ask(ReqType.GAME_EMOTION, new EmotionRequest { EmotionId = emotion }).Code;
        // The order is Anna, then Ben: [0, 1] means that only Ben got the message. Refused
        // requests would raise these counts.
        int[] CountReceived<T>() where T : GameMessageData => [anna.Received<T>().Count(), ben.Received<T>().Count()];
    }

    [Fact]
    public void A_stunned_toy_does_not_dance()
    {
        using var world = new TestWorld();
        var anna = MatchClient.Start(world.NewPlayer("anna").LogIn());
        anna.Player.Until(() => anna.Game.Started);
        // Toys can't be stunned right after the start.
        world.Run(2.2);
        var match = world.Matches[0];
        var toy = anna.ToyIn(match.Game);
        // Dance 1100 must be usable first, because an unowned one is refused with
        // PLAYER_PARAM_ID_ERROR, which would hide the effect of the stun.
        match.Seats.FindPlayer(toy)!.Session!.Player.ActiveAnimationIds.Add(1100);
        match.Scheduler.Post(() => match.Actions.Start(toy, new StatusActionEntity { ActionType = MyActionType.Stun, Time = 1 }));
        world.Run(0.5);
        Assert.Equal(ErrCode.ACTION_DISCARD, Dance());
        // The stun lasts 1 second and 1.5 seconds have passed since it was posted, so the same
        // request now succeeds.
        world.Run(1);
        Assert.Equal(0, Dance());

        int Dance() => anna.Ask(ReqType.GAME_EXTRA_ANIMATION, new ExtraAnimationRequest { AnimationId = 1100 }).Code;
    }
}
