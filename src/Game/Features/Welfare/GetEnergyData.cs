namespace Harbour.Game;

/// <summary>Energy to be had at meal times.</summary>
public sealed partial class GetEnergyData;
