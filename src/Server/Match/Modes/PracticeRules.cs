using Common;

namespace Server;

/// <summary>
/// The playroom: one player, no hurry and no result. Patient partners tip over and are whole again. He leaves when
/// he likes, through the gate.
/// </summary>
sealed class PracticeRules(Match match) : ModeRules(match)
{
    /// <summary>So many seconds after the last blow a partner is whole again.</summary>
    const float RecoverySeconds = 3;

    readonly Dictionary<CharacterEntity, (int Hp, long Since)> partners = [];
    int knockOuts;
    bool hasTold;

    GameInfoTrainingNovice Info => (GameInfoTrainingNovice)Game.Info;

    public override bool IsPaid => false;

    public override bool Gathers => false;

    /// <summary>All are lent the same toy, each in the look that he has chosen for it.</summary>
    public override void Prepare(GamePlayerInfo seat)
    {
        const int Toy = Const.NOVICE_CHARACTER_CLASS_ID;
        seat.CharacterClassId = seat.ActiveCharacterSkinIds.FirstOrDefault(IsLookOfIt, Toy);

        static bool IsLookOfIt(int look) => RewardInfo.Find(look)?.CharacterId == Toy;
    }

    /// <summary>Who has come to try a weapon has it in his hand, if it is open to him.</summary>
    public override void Joined(CharacterEntity toy)
    {
        if (Match.Seats.FindPlayer(toy) is not { TrialWeaponClassId: > 0 and var wish } player) return;
        if (EntityLimitManager.Instance.IsLimit(player.Info.Rank, wish)) return;
        if (GameEntityManager.Instance.GetEntityInfo(wish) is WeaponInfo { ShowInLobby: true }) Match.Holding.EquipNew(toy, wish);
    }

    public override void KnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        if (victim.IsPlayer) return;
        knockOuts++;
        Match.Scheduler.After(RecoverySeconds, "a partner who gets up", () => Match.Knockouts.Respawn(victim, victim.Pos, victim.Rot));
    }

    public override float? ReturnsAfter(CharacterEntity toy) => toy.IsPlayer ? base.ReturnsAfter(toy) : null;

    public override void Step()
    {
        foreach (var toy in Toys.ToList())
        {
            if (!toy.IsPlayer) Heal(toy);
            else if (Game.GetEntities<ExitEntity>().Any(gate => gate.Reaches(gate.TrainingOutGateInfo.PhyInfo, toy))) Match.Complete(winner: -1);
        }
        if (!hasTold && Info.CanShowExitTip) SendExitTip();
    }

    /// <summary>Who has tried a few things hears how he gets out.</summary>
    void SendExitTip()
    {
        var isEarly = Match.Scheduler.SecondsSince(Game.StartTime) < Info.ShowExitTipDelay;
        if (isEarly && knockOuts < Info.ShowExitTipKillCount) return;
        hasTold = true;
        Match.Broadcast(MsgType.GAME_NOVICE_SHOW_EXIT_TIP, new GameNoviceShowExitTipMsg { KillCount = knockOuts });
    }

    void Heal(CharacterEntity partner)
    {
        var now = Match.Scheduler.Now;
        var isHit = !partners.TryGetValue(partner, out var last) || last.Hp != partner.Hp;
        if (isHit || partner.Hp is 0 or CharacterEntity.FullHp) partners[partner] = (partner.Hp, now);
        else if (Match.Scheduler.SecondsSince(last.Since) >= RecoverySeconds) Match.Damage.ApplyDamage(partner, null, -partner.GetProp(PropType.MaxHp));
    }
}
