namespace Harbour.Game;

/// <summary>Battles count time in ticks, one each fixed step.</summary>
public static class GameTime
{
    public const float frame_time = 0.02f;
    public const int FPS = 50;

    public static float TickToRealTime(int tickCount) => tickCount * frame_time;

    /// <summary>Whole ticks only: what is left of the last one doesn't count.</summary>
    public static int RealTimeToTick(float time) => (int)(time * FPS);

    public static float DeltaTime() => frame_time;
}

/// <summary>Numbers the stages of a game and what they are made of.</summary>
public static class UUIDGenerator
{
    private static long m_nGid;

    public static long GenId() => m_nGid = m_nGid == long.MaxValue - 1 ? long.MinValue : m_nGid + 1;

    public static void ResetGID() => m_nGid = 0;
}

/// <summary>Numbers the entities of a game.</summary>
public static class GUIDGenerater
{
    private static long generater;

    public static long GenerateGUID() => generater = generater == long.MaxValue ? long.MinValue + 1 : generater + 1;
}
