using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Knocks out toys and breaks objects that have no health left. This happens after all hits of a step, so that two toys can knock each
/// other out.
/// </summary>
sealed class KnockoutSystem(Match match)
{
    /// <summary>A knock-out is credited to the last enemy who hit the toy within this time.</summary>
    public const float KillCreditSeconds = 6;

    public void Step()
    {
        foreach (var entity in match.Game.EntityDict.Values.Where(HasNoHealthLeft).ToList())
            if (entity is not CharacterEntity toy) match.Break(entity, match.Damage.FindLastBlow(entity)?.Source);
            else if (!IsDown(toy) && !match.Inventory.TryUseDoll(toy)) KnockOut(toy);
    }

    /// <summary>
    /// Whether an entity has to be knocked out or broken now. Trains only stop until they are repaired, and flying weapons break on
    /// landing.
    /// </summary>
    static bool HasNoHealthLeft(GameEntity entity) => entity switch
    {
        PatrolSkillEntity => false,
        WeaponEntity { Health: 0 } weapon => !weapon.IsRunning(MyActionType.WeaponFly),
        _ => entity.Health == 0,
    };

    /// <summary>Whether a toy is already knocked out, or still visible while it falls into a hole.</summary>
    bool IsDown(CharacterEntity toy)
    {
        if (toy.IsRunning(MyActionType.Die)) return true;
        var fall = toy.ActionHandler!.Find<FallActionEntity>();
        return fall != null && match.Scheduler.SecondsSince(fall.StartTime) < FallActionEntity.VisibleSeconds;
    }

    /// <summary>
    /// Respawns a knocked-out toy with full health but without its growth, and protects it for a moment if the mode says so.
    /// </summary>
    public void Respawn(CharacterEntity toy, Vector3 pos, Quaternion rot)
    {
        toy.SetExp(0);
        match.Broadcast(MsgType.GAME_SET_EXP, new SetExpMsg { CharacterId = toy.Id });
        toy.Hp = CharacterEntity.FullHp;
        match.Movement.SetPos(toy, pos);
        toy.Rot = rot;
        // Clients end these actions themselves when they receive the respawn.
        var ended = toy.ActionHandler!.Actions.Where(action => action!.ActionType is MyActionType.Die or MyActionType.Fall).ToList();
        foreach (var action in ended) match.Actions.EndWithoutBroadcast(toy, action!);
        match.Broadcast(MsgType.GAME_CHARACTER_RELIVE, new CharacterReliveMsg { CharacterId = toy.Id, Pos = pos, Rot = rot });
        if (match.Game.Info.ReliveInvisible > 0) GrantSpawnProtection(toy);
        match.Rules.OnRespawned(toy);
    }

    /// <summary>Protects a toy that has just appeared, for a moment or until it attacks.</summary>
    public void GrantSpawnProtection(CharacterEntity toy) => match.Statuses.Start(StatusIds.SpawnProtection, toy, null);

    void KnockOut(CharacterEntity toy)
    {
        var killer = match.Damage.FindLastAttacker(toy, KillCreditSeconds) as CharacterEntity;
        var blow = match.Damage.FindLastBlow(toy, KillCreditSeconds);
        var namedSource = blow?.Source is { Info.KillerText: not "" } source ? source : null;
        var hitInfo = blow?.Step ?? new HitInfo();
        HitRecord[] hits = [.. match.Game.PlayerKillRecorder.GetGameData(toy)?.HitRecordList ?? []];
        var dieAction = new DieActionEntity
        {
            // A toy that nobody has knocked out, for example in the fog, counts as its own attacker.
            SourceInfo = StatusSystem.ToSourceInfo(killer ?? namedSource ?? toy), HitDir = blow?.Dir ?? Vector3.Zero,
            TriggerID = hitInfo.DieEffectID, UseDefTrigger = hitInfo.UseGlobalDieEffect, UseDefAnimation = hitInfo.UseGlobalDieAnimation,
            IsExplosiveDie = Host.Current.Random.NextSingle() < hitInfo.ExplosiveDiePercent,
        };
        match.Actions.Start(toy, dieAction);
        match.Inventory.EmptyBag(toy);
        match.Items.DropLoot(toy);
        SendKillReports(toy, killer, hits);
        // Players who joined late have missed hits and can't work out who has assisted, so send everybody the counts.
        match.Broadcast(MsgType.GAME_DATA_COUNTS, match.Game.PlayerKillRecorder.GetCounts());
        match.Rules.OnKnockedOut(toy, killer);
        if (match.Game.End || match.Rules.GetRespawnSeconds(toy) is not { } seconds) return;
        match.Scheduler.After(seconds, "respawn of a toy", () =>
        {
            // A new round may have respawned the toy already.
            if (!match.Game.End && match.Game.HasEntity(toy.Id) && toy.IsRunning(dieAction)) Respawn(toy);
        });
    }

    /// <summary>Respawns a knocked-out toy at a spawn point.</summary>
    public void Respawn(CharacterEntity toy)
    {
        var (pos, rot) = CharacterFactory.FindSpawnPoint(match, toy);
        Respawn(toy, pos, rot);
    }

    /// <summary>Notifies all attackers of their part in a knock-out, and broadcasts the new streaks.</summary>
    /// <param name="hits">Hits on the toy by its enemies.</param>
    void SendKillReports(CharacterEntity toy, CharacterEntity? killer, IEnumerable<HitRecord> hits)
    {
        var records = match.Game.PlayerKillRecorder;
        if (records.GetGameData(toy) is not { } victimData) return;
        var changed = new List<CharacterGameData?> { victimData };
        if (killer != null && records.GetGameData(killer) is { } killerData)
        {
            killerData.OnceKillCount++;
            changed.Add(killerData);
        }
        foreach (var attackerHits in hits.GroupBy(hit => hit.Id))
        {
            if (records.GetGameData(attackerHits.Key) is not { } attackerData) continue;
            if (match.Seats.FindPlayer(match.Game.GetEntity(attackerHits.Key)) is not { } player) continue;
            player.AddWeaponExp();
            var (damage, isKiller) = (attackerHits.Sum(hit => hit.Hp), attackerHits.Key == killer?.Id);
            // Hits without damage don't count as an assist.
            if (damage <= 0 && !isKiller) continue;
            match.Send(player, MsgType.GAME_KILL_CONTRIBUTE, new KillContributeMsg
            {
                CharacterId = toy.Id, Hp = MathF.Min(1, damage), IsKiller = isKiller,
                Revenge = attackerData.LastKillerId == toy.Id, KillBig = toy.Level - (killer?.Level ?? 0) > 2,
                KillCount = attackerData.OnceKillCount,
            });
        }
        (victimData.OnceKillCount, victimData.LastKillerId) = (0, killer?.Id ?? 0);
        match.Broadcast(MsgType.GAME_DATA_UPDATE, new GameDataUpdateMsg { CharacterGameDataList = changed });
    }
}
