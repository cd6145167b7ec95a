using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// What becomes of toys and things that have no health left. It comes after all hits of a step, so that two can fall together.
/// </summary>
sealed class KnockoutSystem(Match match)
{
    /// <summary>Whoever falls counts for the last enemy who hit him within so many seconds.</summary>
    public const float KillCreditSeconds = 6;

    public void Step()
    {
        foreach (var entity in match.Game.EntityDict.Values.Where(HasNoHealthLeft).ToList())
            if (entity is not CharacterEntity toy) match.Break(entity, match.Damage.LastBlow(entity)?.Source);
            else if (!IsDown(toy) && !match.Inventory.TryUseDoll(toy)) Fall(toy);
    }

    /// <summary>A train only stands still until it is repaired, and what flies breaks where it lands.</summary>
    static bool HasNoHealthLeft(GameEntity entity) => entity switch
    {
        PatrolSkillEntity => false,
        WeaponEntity { Health: 0 } weapon => !weapon.IsRunning(MyActionType.WeaponFly),
        _ => entity.Health == 0,
    };

    /// <summary>Whether somebody is knocked out already, or can still be seen as he falls into a hole.</summary>
    bool IsDown(CharacterEntity toy)
    {
        if (toy.IsRunning(MyActionType.Die)) return true;
        var fall = toy.ActionHandler!.Find<FallActionEntity>();
        return fall != null && match.Scheduler.SecondsSince(fall.StartTime) < FallActionEntity.VisibleSeconds;
    }

    /// <summary>Brings a toy back that was knocked out: small again, with all its health, and out of reach for a moment.</summary>
    public void Respawn(CharacterEntity toy, Vector3 place, Quaternion look)
    {
        toy.SetExp(0);
        match.Broadcast(MsgType.GAME_SET_EXP, new SetExpMsg { CharacterId = toy.Id });
        toy.Hp = CharacterEntity.FullHp;
        match.Movement.SetPos(toy, place);
        toy.Rot = look;
        // Clients end them as they are told that he is back.
        var ended = toy.ActionHandler!.Actions.Where(action => action!.ActionType is MyActionType.Die or MyActionType.Fall).ToList();
        foreach (var action in ended) match.Actions.Drop(toy, action!);
        match.Broadcast(MsgType.GAME_CHARACTER_RELIVE, new CharacterReliveMsg { CharacterId = toy.Id, Pos = place, Rot = look });
        if (match.Game.Info.ReliveInvisible > 0) GrantSpawnProtection(toy);
        match.Rules.CameBack(toy);
    }

    /// <summary>Keeps a toy that has just come out of reach until it hits somebody, but only for a moment.</summary>
    public void GrantSpawnProtection(CharacterEntity toy) => match.Statuses.Start(StatusIds.SpawnProtection, toy, null);

    void Fall(CharacterEntity toy)
    {
        var killer = match.Damage.LastAttacker(toy, KillCreditSeconds) as CharacterEntity;
        var blow = match.Damage.LastBlow(toy);
        var thing = blow?.Source is { Info.KillerText: not "" } named ? named : null;
        var how = blow?.Step ?? new HitInfo();
        HitRecord[] hits = [.. match.Game.PlayerKillRecorder.GetGameData(toy)?.HitRecordList ?? []];
        var fall = new DieActionEntity
        {
            SourceInfo = StatusSystem.ToSourceInfo(killer ?? thing), HitDir = blow?.Dir ?? Vector3.Zero,
            TriggerID = how.DieEffectID, UseDefTrigger = how.UseGlobalDieEffect, UseDefAnimation = how.UseGlobalDieAnimation,
            IsExplosiveDie = Host.Current.Random.NextSingle() < how.ExplosiveDiePercent,
        };
        match.Actions.Start(toy, fall);
        match.Inventory.EmptyBag(toy);
        match.Items.DropLoot(toy);
        SendKillReports(toy, killer, hits);
        // Whoever came late has missed hits, and so who has helped.
        match.Broadcast(MsgType.GAME_DATA_COUNTS, match.Game.PlayerKillRecorder.GetCounts());
        match.Rules.KnockedOut(toy, killer);
        if (match.Game.End || match.Rules.ReturnsAfter(toy) is not { } seconds) return;
        match.Scheduler.After(seconds, "a return", () =>
        {
            // A new round may have brought him back before.
            if (!match.Game.End && match.Game.HasEntity(toy.Id) && toy.IsRunning(fall)) Respawn(toy);
        });
    }

    /// <summary>Brings a toy back at a start place.</summary>
    public void Respawn(CharacterEntity toy)
    {
        var (place, look) = CharacterFactory.FindSpawnPoint(match, toy);
        Respawn(toy, place, look);
    }

    /// <summary>Tells those who took part what it was worth, and everybody who is on a streak.</summary>
    /// <param name="hits">What the enemies of the fallen toy have done to it.</param>
    void SendKillReports(CharacterEntity toy, CharacterEntity? killer, IEnumerable<HitRecord> hits)
    {
        var records = match.Game.PlayerKillRecorder;
        if (records.GetGameData(toy) is not { } fallen) return;
        var changed = new List<CharacterGameData?> { fallen };
        if (killer != null && records.GetGameData(killer) is { } winner)
        {
            winner.OnceKillCount++;
            changed.Add(winner);
        }
        foreach (var own in hits.GroupBy(hit => hit.Id))
        {
            if (records.GetGameData(own.Key) is not { } helper) continue;
            if (match.Seats.FindPlayer(match.Game.GetEntity(own.Key)) is not { } player) continue;
            player.AddWeaponExp();
            var (share, isKiller) = (own.Sum(hit => hit.Hp), own.Key == killer?.Id);
            // Whose hits have hurt nobody has no help counted either.
            if (share <= 0 && !isKiller) continue;
            match.Send(player, MsgType.GAME_KILL_CONTRIBUTE, new KillContributeMsg
            {
                CharacterId = toy.Id, Hp = MathF.Min(1, share), IsKiller = isKiller,
                Revenge = helper.LastKillerId == toy.Id, KillBig = toy.Level - (killer?.Level ?? 0) > 2, KillCount = helper.OnceKillCount,
            });
        }
        (fallen.OnceKillCount, fallen.LastKillerId) = (0, killer?.Id ?? 0);
        match.Broadcast(MsgType.GAME_DATA_UPDATE, new GameDataUpdateMsg { CharacterGameDataList = changed });
    }
}
