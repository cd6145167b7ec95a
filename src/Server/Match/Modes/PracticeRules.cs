using Common;

namespace Server;

/// <summary>
/// Practice for a single player, without time limit or result. The training partners recover after every knock-out. The player can leave
/// through the gate at any time.
/// </summary>
sealed class PracticeRules(Match match) : ModeRules(match)
{
    /// <summary>Time after the last hit until a training partner has fully recovered.</summary>
    const float RecoverySeconds = 3;

    readonly Dictionary<CharacterEntity, (int Hp, long Since)> lastHits = [];
    int knockoutCount;
    bool hasShownExitTip;

    GameInfoTrainingNovice Info => (GameInfoTrainingNovice)Game.Info;

    public override bool HasRewards => false;

    public override bool HasCountdown => false;

    /// <summary>Lends all players the same toy, with the skin that they have chosen for it.</summary>
    public override void Prepare(GamePlayerInfo info)
    {
        const int LentToyId = Const.NOVICE_CHARACTER_CLASS_ID;
        info.CharacterClassId = info.ActiveCharacterSkinIds.FirstOrDefault(IsSkinOfToy, LentToyId);

        static bool IsSkinOfToy(int skinId) => RewardInfo.Find(skinId)?.CharacterId == LentToyId;
    }

    /// <summary>Gives the player the weapon that they want to try, if they have unlocked it.</summary>
    public override void OnToyAdded(CharacterEntity toy)
    {
        if (Match.Seats.FindPlayer(toy) is not { TrialWeaponClassId: > 0 and var weaponId } player) return;
        if (EntityLimitManager.Instance.IsLimit(player.Info.Rank, weaponId)) return;
        if (GameEntityManager.Instance.GetEntityInfo(weaponId) is WeaponInfo { ShowInLobby: true }) Match.Holding.EquipNew(toy, weaponId);
    }

    public override void OnKnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        if (victim.IsPlayer) return;
        knockoutCount++;
        // A partner who has fallen into a hole reappears beside it.
        Match.Scheduler.After(RecoverySeconds, "respawn of a partner",
            () => Match.Knockouts.Respawn(victim, Match.Terrain.FindNearestGround(victim.Pos), victim.Rot));
    }

    public override float? GetRespawnSeconds(CharacterEntity toy) => toy.IsPlayer ? base.GetRespawnSeconds(toy) : null;

    public override void Step()
    {
        foreach (var toy in Toys.ToList())
        {
            if (!toy.IsPlayer) Heal(toy);
            else if (Game.GetEntities<ExitEntity>().Any(gate => gate.Reaches(gate.TrainingOutGateInfo.PhyInfo, toy)))
            {
                SendHome();
                return;
            }
        }
        if (!hasShownExitTip && Info.CanShowExitTip) SendExitTip();
    }

    /// <summary>Sends the player back to the lobby. There is no result, because nobody wins or loses.</summary>
    void SendHome()
    {
        Match.Broadcast(MsgType.GAME_KICK_OUT, new GameKickOutMsg { GameId = Game.Id });
        Match.Close();
    }

    /// <summary>Tells the player how to leave, either after a while or after a few knock-outs.</summary>
    void SendExitTip()
    {
        var isEarly = Match.Scheduler.SecondsSince(Game.StartTime) < Info.ShowExitTipDelay;
        if (isEarly && knockoutCount < Info.ShowExitTipKillCount) return;
        hasShownExitTip = true;
        Match.Broadcast(MsgType.GAME_NOVICE_SHOW_EXIT_TIP, new GameNoviceShowExitTipMsg { KillCount = knockoutCount });
    }

    void Heal(CharacterEntity partner)
    {
        var now = Match.Scheduler.Now;
        var isHit = !lastHits.TryGetValue(partner, out var last) || last.Hp != partner.Hp;
        if (isHit || partner.Hp is 0 or CharacterEntity.FullHp) lastHits[partner] = (partner.Hp, now);
        else if (Match.Scheduler.SecondsSince(last.Since) >= RecoverySeconds)
            Match.Damage.ApplyDamage(partner, null, -partner.GetProp(PropType.MaxHp));
    }
}
