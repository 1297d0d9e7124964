namespace PB_StageDatas;

/// <summary>How a stage ended.</summary>
public partial class PB_StageEnd;

/// <summary>A fight that can be shown again.</summary>
public partial class ReplayData;
