using Common;

namespace Server;

/// <summary>
/// Handles devices that toys can operate. A player whose toy stands at a useful device sees the action button. Pressing it starts the skill
/// of the device, and moving away interrupts that.
/// </summary>
sealed class Devices
{
    readonly Match match;
    readonly List<OperateSkillEntity> devices;
    readonly Dictionary<CharacterEntity, (OperateSkillEntity Device, ActionEntity Work)> working = [];

    /// <summary>
    /// Players who see the action button, with the connection on which they were told. After a reconnect they are told again.
    /// </summary>
    readonly Dictionary<MatchPlayer, Link?> offers = [];

    public Devices(Match match)
    {
        (this.match, devices) = (match, [.. match.Game.GetEntities<OperateSkillEntity>()]);
        match.Actions.Ended += (entity, action, isOver) =>
        {
            if (entity is not CharacterEntity toy || !working.TryGetValue(toy, out var job) || job.Work != action) return;
            working.Remove(toy);
            if (isOver) match.Rules.OnDeviceUsed(toy, job.Device);
        };
    }

    public bool IsBusy(CharacterEntity toy) => working.ContainsKey(toy);

    public void Step()
    {
        if (devices.Count == 0) return;
        foreach (var player in match.Seats.Players.ToList())
        {
            if (player.Character is not { } toy) continue;
            var device = DeviceFor(toy);
            if (device == null && working.TryGetValue(toy, out var job)) match.Actions.Stop(toy, job.Work);
            if (device != null && player.Brain != null) Operate(toy);
            Offer(player, IsBusy(toy) ? null : device);
        }
    }

    /// <summary>Makes a toy operate the device where it stands.</summary>
    /// <returns>0, or the error code of the refusal.</returns>
    public int Operate(CharacterEntity toy)
    {
        if (IsBusy(toy)) return 0;
        if (DeviceFor(toy) is not { } device) return ErrCode.ACTION_NOT_EXIST;
        var refusal = match.Skills.Start(toy, device.OperateSkillInfo.SkillId, toy.Rot);
        if (refusal == 0) working[toy] = (device, toy.ActionHandler!.Actions.OfType<SkillActionEntity>().Last());
        return refusal;
    }

    OperateSkillEntity? DeviceFor(CharacterEntity toy)
    {
        var isStanding = toy.Health > 0 && !toy.IsRunning(MyActionType.Move);
        return isStanding ? devices.Find(device => IsFor(toy, device)) : null;
    }

    bool IsFor(CharacterEntity toy, OperateSkillEntity device)
    {
        var info = device.OperateInfo;
        if (info.Faction >= 0 && info.Faction != toy.Faction) return false;
        return device.Reaches(info.PhyInfo, toy) && match.Rules.IsDeviceUseful(device, toy);
    }

    void Offer(MatchPlayer player, OperateSkillEntity? device)
    {
        var isOffered = offers.TryGetValue(player, out var link) && link == player.Link;
        if (isOffered == (device != null)) return;
        if (device != null)
        {
            offers[player] = player.Link;
            match.Send(player, MsgType.GAME_SHOW_ACTION_BTN, new ActionBtnMsg { BtnText = device.Info.Memo });
        }
        else
        {
            offers.Remove(player);
            match.Send(player, MsgType.GAME_HIDE_ACTION_BTN, new GameMessageData());
        }
    }
}
