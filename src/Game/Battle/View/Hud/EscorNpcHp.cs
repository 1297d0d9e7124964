using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How well whoever is escorted still is.</summary>
public sealed class EscorNpcHp : Component
{
    public Label? NpcName, Hp;

    private int shown;
    private float lostAt = float.MinValue;

    /// <summary>It has just become less: one has to read how much is left, whoever stands behind that.</summary>
    internal bool HasLost => Time.Seconds < lostAt + SceneUIManager.LossIsRead;

    public void InitData(string name, int hp)
    {
        NpcName!.Text = name;
        ShowShare(hp);
    }

    public void SetNpcHpValue(float currentValue, float maxValue) => ShowShare((int)(currentValue / maxValue * 100));

    /// <summary>Whoever looks elsewhere notices that it has become less.</summary>
    private void ShowShare(int percent)
    {
        const float jolt = 1.3f, seconds = 0.3f;
        if (percent < shown)
        {
            GrowTween.Begin(Object, new Vector3(jolt, jolt, 1), Vector3.One, seconds);
            lostAt = Time.Seconds;
        }

        shown = percent;
        Hp!.Text = percent.ToString(CultureInfo.InvariantCulture) + "%";
    }
}
