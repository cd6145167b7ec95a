using Common;

namespace Server;

/// <summary>The playroom: one player, no hurry and no result. He leaves when he likes.</summary>
sealed class PracticeRules(Match match) : ModeRules(match)
{
    public override bool Gathers => false;

    public override void Prepare(GamePlayerInfo seat) => seat.CharacterClassId = Const.NOVICE_CHARACTER_CLASS_ID;
}
