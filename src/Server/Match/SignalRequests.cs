using Common;

namespace Server;

/// <summary>What players tell each other by more than deeds. Only what somebody owns, and not too often.</summary>
sealed class SignalRequests
{
    /// <summary>Seconds between two signals of a kind.</summary>
    const float EmotionPause = 0.8f, GesturePause = 0.8f, SprayPause = 2, CallPause = 2;

    public SignalRequests(RequestTable<MatchPlayer> requests)
    {
        Add<EmotionRequest>(ReqType.GAME_EMOTION, EmotionPause, Emotion);
        Add<ExtraAnimationRequest>(ReqType.GAME_EXTRA_ANIMATION, GesturePause, Gesture);
        Add<SprayRequest>(ReqType.GAME_SPRAY, SprayPause, Spray);
        Add<VoiceMsgRequest>(ReqType.GAME_VOICE_MSG, CallPause, Call);

        void Add<T>(int number, float pause, Func<MatchPlayer, T, int> tell) where T : GameRequestData =>
            requests.Add<T>(number, (me, request) =>
            {
                var isTooSoon = me.LastSignals.TryGetValue(number, out var last) && me.Match.Scheduler.SecondsSince(last) < pause;
                if (isTooSoon) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
                if (tell(me, request) is not 0 and var refusal) return refusal;
                me.LastSignals[number] = TimeManager.Instance.GetTime();
                return Reply.Done;
            }, PlayRequests.RequirePlaying);
    }

    // Own emotions and sprays are seen as soon as they are chosen: the others are told.

    static int Emotion(MatchPlayer me, EmotionRequest request)
    {
        if (!me.Session!.Player.ActiveEmotionIds.Contains(request.EmotionId)) return ErrCode.PLAYER_PARAM_ID_ERROR;
        me.Match.Broadcast(MsgType.GAME_EMOTION, new EmotionMsg { CharacterId = me.Character!.Id, EmotionId = request.EmotionId }, except: me);
        return 0;
    }

    static int Gesture(MatchPlayer me, ExtraAnimationRequest request)
    {
        if (!me.Session!.Player.ActiveAnimationIds.Contains(request.AnimationId)) return ErrCode.PLAYER_PARAM_ID_ERROR;
        if (me.Character!.IsRunning(MyActionType.Die)) return ErrCode.ACTION_DISCARD;
        var gesture = new ExtraAnimationMsg { CharacterId = me.Character.Id, AnimationId = request.AnimationId };
        me.Match.Broadcast(MsgType.GAME_EXTRA_ANIMATION, gesture);
        return 0;
    }

    /// <summary>Sprays the picture that the player has chosen in the lobby, whatever his client names.</summary>
    static int Spray(MatchPlayer me, SprayRequest request)
    {
        var player = me.Session!.Player;
        if (player.SprayFileName is not { Length: > 0 } picture) return ErrCode.PLAYER_PARAM_ID_ERROR;
        var spray = new SprayMsg { CharacterId = me.Character!.Id, SprayId = player.SprayIndex, URL = picture };
        me.Match.Broadcast(MsgType.GAME_SPRAY, spray, except: me);
        return 0;
    }

    /// <summary>Calls are for the own side, the caller too.</summary>
    static int Call(MatchPlayer me, VoiceMsgRequest request)
    {
        if (!me.Match.Game.Info.VoiceMsgList.Contains(request.MsgType)) return ErrCode.PLAYER_PARAM_ID_ERROR;
        var call = new GameVoiceMsg { CharacterId = me.Character!.Id, MsgType = request.MsgType };
        var friends = me.Match.Seats.Players.Where(player => player.Info.Faction == me.Info.Faction);
        foreach (var friend in friends) me.Match.Send(friend, MsgType.GAME_VOICE_MSG, call);
        return 0;
    }
}
