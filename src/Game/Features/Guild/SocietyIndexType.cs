namespace Harbour.Game;

/// <summary>What the guild hall shows when it opens.</summary>
public enum SocietyIndexType { SocietyDetail, Donate, MemberInfo, Activities }
