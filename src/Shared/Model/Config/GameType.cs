namespace Common;

/// <summary>The modes. The name and "_" begin the configuration file of a mode.</summary>
public enum GameType { TeamNormal, TeamArena, MonsterDefence, TeamC4, FreeFight, TrainingNovice, TeamStar, TeamMine, Vudur, Guide }

/// <summary>The kinds of result screens.</summary>
public enum GameCompleteType { Normal, Vudur, Guide }

public enum VoiceMsgType { Attack, Retreat, Help, CrossRiver, Hide }

/// <summary>The sides of the bomb mode: guards and bandits.</summary>
public enum RoleType { None, CT, T }
