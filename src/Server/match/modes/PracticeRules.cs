using Common;

namespace Server;

/// <summary>The playroom: one player, no hurry and no result. He leaves when he likes.</summary>
sealed class PracticeRules(Match match) : ModeRules(match)
{
    public override bool Gathers => false;

    public override void Prepare(GamePlayerInfo seat) => seat.CharacterClassId = Const.NOVICE_CHARACTER_CLASS_ID;

    /// <summary>Who has come to try a weapon has it in his hand, if it is open to him.</summary>
    public override void Joined(CharacterEntity toy)
    {
        if (Match.Seats.Of(toy) is not { Trial: > 0 and var wish } player || EntityLimitManager.Instance.IsLimit(player.Seat.Rank, wish)) return;
        if (GameEntityManager.Instance.GetEntityInfo(wish) is not WeaponInfo { ShowInLobby: true } || Scenery.Make(Game, wish, toy.Pos, toy.Rot) is not WeaponEntity weapon) return;
        Match.Add(weapon);
        Match.Hands.Take(toy, weapon);
    }
}
