/*
 * Three independent components that draw only when their public method is called: a tip filled
 * from a stack's table row, a label showing a formatted number, and an effect copied to a given
 * point.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Says of an item that it may be found.</summary>
public sealed class GoodsTips : Component
{
    private const int MayDrop = 100731;

    public Sprite icon, borderS, soulStone;
    public Label name, des, probability, countL;

    public void RefreshUI(ItemData stack, int count)
    {
        Object.Active = true;
        var row = stack.Node;
        ItemData.SetAngleMarking(soulStone, row.types);
        ItemLook.DrawIcon(icon, stack);
        borderS.SpriteName = stack.GradIconName;
        name.Text = row.name ?? "";
        des.Text = TI18N.GetLang(MayDrop);
        countL.Text = " ";
    }
}

/// <summary>A number that stands for an item.</summary>
public sealed class ItemUI : Component
{
    public Label? label;

    public void Show(int number)
    {
        // The label is optional; without one the number is dropped silently.
        if (label != null)
            label.Text = FerrowUtil.Amount(number);
    }
}

/// <summary>Lets experience fly from where it was earned.</summary>
public sealed class AcquireExperience : Singleton<AcquireExperience>
{
    private const string Effect = "Effect/Prefabs/UI/jingyanhuode_1";

    /// <summary>
    /// If Alive yields null for the loaded prefab, the chain ends there and nothing is spawned.
    /// </summary>
    public void ShowExperienceEff(float x, float y, float z) =>
        Resources.Load<SceneObject>(Effect).Alive()?.Copy(new Vector3(x, y, z), Quaternion.Identity);
}
