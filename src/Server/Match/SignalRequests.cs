using Common;

namespace Server;

/// <summary>
/// Emotions, gestures, sprays and calls, with which players communicate. Players can only use what they own, and not too often.
/// </summary>
sealed class SignalRequests
{
    /// <summary>Minimum number of seconds between two signals of the same kind.</summary>
    const float EmotionCooldown = 0.8f, GestureCooldown = 0.8f, CallCooldown = 2;

    /// <summary>
    /// Short enough for quick clicks, because the player sees every spray immediately and the others should see the same.
    /// </summary>
    const float SprayCooldown = 0.15f;

    public SignalRequests(RequestTable<MatchPlayer> requests)
    {
        Add<EmotionRequest>(ReqType.GAME_EMOTION, EmotionCooldown, Emotion);
        Add<ExtraAnimationRequest>(ReqType.GAME_EXTRA_ANIMATION, GestureCooldown, Gesture);
        Add<SprayRequest>(ReqType.GAME_SPRAY, SprayCooldown, Spray);
        Add<VoiceMsgRequest>(ReqType.GAME_VOICE_MSG, CallCooldown, Call);

        void Add<T>(int number, float pause, Func<MatchPlayer, T, int> send) where T : GameRequestData =>
            requests.Add<T>(number, (player, request) =>
            {
                var isTooSoon = player.LastSignalTimes.TryGetValue(number, out var lastTime)
                    && player.Match.Scheduler.SecondsSince(lastTime) < pause;
                if (isTooSoon) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
                if (send(player, request) is not 0 and var errorCode) return errorCode;
                player.LastSignalTimes[number] = TimeManager.Instance.GetTime();
                return Reply.Done;
            }, PlayRequests.RequirePlaying);
    }

    // Clients show their own player's emotions and sprays immediately, so they are only broadcast to the others.

    static int Emotion(MatchPlayer player, EmotionRequest request)
    {
        if (!player.Session!.Player.ActiveEmotionIds.Contains(request.EmotionId)) return ErrCode.PLAYER_PARAM_ID_ERROR;
        player.Match.Broadcast(
            MsgType.GAME_EMOTION, new EmotionMsg { CharacterId = player.Character!.Id, EmotionId = request.EmotionId }, except: player);
        return 0;
    }

    static int Gesture(MatchPlayer player, ExtraAnimationRequest request)
    {
        if (!player.Session!.Player.ActiveAnimationIds.Contains(request.AnimationId)) return ErrCode.PLAYER_PARAM_ID_ERROR;
        var toy = player.Character!;
        // Otherwise a stunned toy would dance, and an attacker could hide the swing.
        if (!MatchActions.CanStart(toy, MyActionType.ExtraAnimation)) return ErrCode.ACTION_DISCARD;
        var gesture = new ExtraAnimationMsg { CharacterId = toy.Id, AnimationId = request.AnimationId };
        player.Match.Broadcast(MsgType.GAME_EXTRA_ANIMATION, gesture);
        return 0;
    }

    /// <summary>Sprays the image that the player has chosen in the lobby, and ignores the image in the request.</summary>
    static int Spray(MatchPlayer player, SprayRequest request)
    {
        var profile = player.Session!.Player;
        if (profile.SprayFileName is not { Length: > 0 } fileName) return ErrCode.PLAYER_PARAM_ID_ERROR;
        var spray = new SprayMsg { CharacterId = player.Character!.Id, SprayId = profile.SprayIndex, URL = fileName };
        player.Match.Broadcast(MsgType.GAME_SPRAY, spray, except: player);
        return 0;
    }

    /// <summary>Sends a call to everybody on the player's side, including the player.</summary>
    static int Call(MatchPlayer player, VoiceMsgRequest request)
    {
        if (!player.Match.Game.Info.VoiceMsgList.Contains(request.MsgType)) return ErrCode.PLAYER_PARAM_ID_ERROR;
        var call = new GameVoiceMsg { CharacterId = player.Character!.Id, MsgType = request.MsgType };
        var recipients = player.Match.Seats.Players.Where(other => other.Info.Faction == player.Info.Faction);
        foreach (var recipient in recipients) player.Match.Send(recipient, MsgType.GAME_VOICE_MSG, call);
        return 0;
    }
}
