using Common;

namespace Server;

/// <summary>
/// Handles devices that toys can operate. A player whose toy stands at a useful device sees the action button. Pressing it starts the skill
/// of the device, and moving away interrupts the skill.
/// </summary>
sealed class Devices
{
    readonly Match match;
    readonly List<OperateSkillEntity> devices;
    readonly Dictionary<CharacterEntity, (OperateSkillEntity Device, ActionEntity Action)> operations = [];

    /// <summary>Players who see the action button, and the connection on which it was sent. After a reconnect, it is sent again.</summary>
    readonly Dictionary<MatchPlayer, Link?> shownButtons = [];

    public Devices(Match match)
    {
        (this.match, devices) = (match, [.. match.Game.GetEntities<OperateSkillEntity>()]);
        match.Actions.Ended += (entity, action, completed) =>
        {
            if (entity is not CharacterEntity toy || !operations.TryGetValue(toy, out var operation) || operation.Action != action) return;
            operations.Remove(toy);
            if (completed) match.Rules.OnDeviceUsed(toy, operation.Device);
        };
    }

    public bool IsBusy(CharacterEntity toy) => operations.ContainsKey(toy);

    public void Step()
    {
        if (devices.Count == 0) return;
        foreach (var player in match.Seats.Players.ToList())
        {
            if (player.Character is not { } toy) continue;
            var device = FindDevice(toy);
            if (device == null && operations.TryGetValue(toy, out var operation)) match.Actions.Stop(toy, operation.Action);
            if (device != null && player.IsRobot) Operate(toy);
            UpdateButton(player, IsBusy(toy) ? null : device);
        }
    }

    /// <summary>Makes a toy operate the device where it stands.</summary>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int Operate(CharacterEntity toy)
    {
        if (IsBusy(toy)) return 0;
        if (FindDevice(toy) is not { } device) return ErrCode.ACTION_NOT_EXIST;
        var errorCode = match.Skills.Start(toy, device.OperateSkillInfo.SkillId, toy.Rot);
        if (errorCode == 0) operations[toy] = (device, toy.ActionHandler!.Actions.OfType<SkillActionEntity>().Last());
        return errorCode;
    }

    OperateSkillEntity? FindDevice(CharacterEntity toy)
    {
        var isStanding = toy.Health > 0 && !toy.IsRunning(MyActionType.Move);
        return isStanding ? devices.Find(device => CanOperate(toy, device)) : null;
    }

    bool CanOperate(CharacterEntity toy, OperateSkillEntity device)
    {
        var info = device.OperateInfo;
        if (info.Faction >= 0 && info.Faction != toy.Faction) return false;
        return device.Reaches(info.PhyInfo, toy) && match.Rules.IsDeviceUseful(device, toy);
    }

    void UpdateButton(MatchPlayer player, OperateSkillEntity? device)
    {
        var isShown = shownButtons.TryGetValue(player, out var link) && link == player.Link;
        if (isShown == (device != null)) return;
        if (device != null)
        {
            shownButtons[player] = player.Link;
            match.Send(player, MsgType.GAME_SHOW_ACTION_BTN, new ActionBtnMsg { BtnText = device.Info.Memo });
        }
        else
        {
            shownButtons.Remove(player);
            match.Send(player, MsgType.GAME_HIDE_ACTION_BTN, new GameMessageData());
        }
    }
}
