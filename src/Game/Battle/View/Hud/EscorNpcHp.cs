using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How well whoever is escorted still is.</summary>
public sealed class EscorNpcHp : Component
{
    public Label? NpcName, Hp;

    public void InitData(string name, int hp)
    {
        NpcName!.Text = name;
        ShowShare(hp);
    }

    public void SetNpcHpValue(float currentValue, float maxValue) => ShowShare((int)(currentValue / maxValue * 100));

    private void ShowShare(int percent) => Hp!.Text = percent.ToString(CultureInfo.InvariantCulture) + "%";
}
