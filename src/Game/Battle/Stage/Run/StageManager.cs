using Harbour.Engine;
using Harbour.Game;

namespace BattleCore;

/// <summary>Names the running stage.</summary>
public sealed class StageManager : Singleton<StageManager>
{
    private const int AllStars = 15;

    private Stage? m_pStage;

    /// <summary>The stars of the running stage, or of the last one: bit 0 is the first star.</summary>
    public int LastStageStar { get; set; } = AllStars;

    public Stage? CurStage
    {
        get => m_pStage.Alive();
        set
        {
            m_pStage = value;
            LastStageStar = 0;
        }
    }
}

/// <summary>How far a stage has come.</summary>
public enum STAGE_STATUS { SP_None, SP_INIT, SP_PLAYING, SP_END }
