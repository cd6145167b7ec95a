/*
 * Declares two types without members, so an instance tells nothing beyond its type.
 */
namespace Common;

public class SkillMoveInfo;

public class InvincibleActionEntity;
