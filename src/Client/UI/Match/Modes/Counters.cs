/*
 * Binds the generic counter display to the star and mine modes: each class supplies the mode's
 * recorder, its records and the number to show, and the base class does the rest.
 */
using Common;

namespace Client;

public sealed class TeamStarAttachUIManager : CounterManager<CharacterStarData>
{
    static GameTeamStar? Game => MeManager.MainGame as GameTeamStar;

    protected override CharacterRecorder<CharacterStarData>? Recorder => Game?.StarRecorder;
    /// <summary>
    /// Game can be null in other modes, but the base class reads Records only after Recorder turned
    /// out not to be null.
    /// </summary>
    protected override IEnumerable<CharacterStarData?> Records => Game!.StarRecorder.CharacterStarDataDict.Values;
    protected override int GetCount(CharacterStarData data) => data.StarCount;
}

public sealed class TeamMineAttachUIManager : CounterManager<CharacterMineData>
{
    static GameTeamMine? Game => MeManager.MainGame as GameTeamMine;

    protected override CharacterRecorder<CharacterMineData>? Recorder => Game?.MineRecorder;
    protected override IEnumerable<CharacterMineData?> Records => Game!.MineRecorder.CharacterMineDataDict.Values;
    protected override int GetCount(CharacterMineData data) => data.MineCount;
}
