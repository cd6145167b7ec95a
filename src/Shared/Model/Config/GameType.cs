namespace Common;

/// <summary>The game modes. The file name of a mode's configuration starts with its type and an underscore.</summary>
public enum GameType { TeamNormal, TeamArena, MonsterDefence, TeamC4, FreeFight, TrainingNovice, TeamStar, TeamMine, Vudur, Guide }

/// <summary>The kinds of result screens.</summary>
public enum GameCompleteType { Normal, Vudur, Guide }

public enum VoiceMsgType { Attack, Retreat, Help, CrossRiver, Hide }

/// <summary>The roles in the bomb mode: guards (CT) and bandits (T).</summary>
public enum RoleType { None, CT, T }
