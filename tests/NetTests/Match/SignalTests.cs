using Common;

namespace NetTests;

/// <summary>What players tell each other in a match by more than deeds.</summary>
public class SignalTests
{
    [Fact]
    public void Signals_reach_those_who_may_see_them_if_their_owner_has_them_and_not_too_often()
    {
        using var world = new TestWorld();
        var (anna, ben) = (MatchClient.Start(world.NewPlayer("anna").LogIn()), MatchClient.Start(world.NewPlayer("ben").LogIn()));
        anna.Player.Until(() => anna.Game.Started && ben.Game.Started);
        var areFriends = anna.Me!.Faction == ben.Me!.Faction;

        // The own emotion and spray are seen already.
        Assert.Equal(0, Feel(1005));
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, Feel(1005));
        world.Run(1);
        Assert.Equal(ErrCode.PLAYER_PARAM_ID_ERROR, Feel(1024));
        var dance = new ExtraAnimationRequest { AnimationId = 1100 };
        Assert.Equal(ErrCode.PLAYER_PARAM_ID_ERROR, anna.Ask(ReqType.GAME_EXTRA_ANIMATION, dance).Code);
        Assert.Equal(0, anna.Ask(ReqType.GAME_SPRAY, new SprayRequest { SprayId = 7, SprayURL = "../../secret" }).Code);
        Assert.Equal(0, anna.Ask(ReqType.GAME_VOICE_MSG, new VoiceMsgRequest { MsgType = VoiceMsgType.Help }).Code);
        Assert.NotEqual(0, ben.Ask(ReqType.GAME_VOICE_MSG, new VoiceMsgRequest { MsgType = VoiceMsgType.CrossRiver }).Code);
        world.Run(0.5);
        Assert.Equal([0, 1], Heard<EmotionMsg>());
        Assert.Equal([0, 1], Heard<SprayMsg>());
        Assert.Equal([1, areFriends ? 1 : 0], Heard<GameVoiceMsg>());

        // Whatever a client names, its player's own picture is told.
        var spray = ben.Told<SprayMsg>().Single();
        Assert.Equal((anna.Me.Id, anna.Player.Player!.SprayFileName), (spray.CharacterId, spray.URL));
        Assert.Empty(world.Log);

        int Feel(int emotion) => anna.Ask(ReqType.GAME_EMOTION, new EmotionRequest { EmotionId = emotion }).Code;
        int[] Heard<T>() where T : GameMessageData => [anna.Told<T>().Count(), ben.Told<T>().Count()];
    }
}
