/*
 * Checks how DatasManager stores rows by type and id, and how SkillData turns a row of numbers
 * into an aiming area. The store test builds its own manager instead of using the shared instance,
 * so it begins empty.
 */
using CustomDataType;
using PB_Datas;

namespace Harbour.Game.Tests;

public class DatasManagerTests
{
    [Fact]
    public void Rows_are_found_by_id_and_listed_in_the_order_of_the_table()
    {
        var store = new DatasManager();
        Assert.Null(store.GetData<SkinData>(7));
        // A type that was not stored gives null, not an empty list.
        Assert.Null(store.GetDatas<SkinData>());

        var later = new SkinData { ID = 7, name = "later" };
        // Id 7 comes twice: the later row wins, but the list keeps the place of the first, so the
        // order is 7, 3.
        store.Store(new SkinDatatable { tlist = { new() { ID = 7 }, new() { ID = 3 }, later } });
        Assert.Same(later, store.GetData<SkinData>(7));
        Assert.Null(store.GetData<SkinData>(8));
        Assert.Equal([7, 3], store.GetDatas<SkinData>()!.Select(s => s.ID));
        Assert.True(store.Contains<SkinData>(3));
        Assert.False(store.Contains<SkinData>(8));
        Assert.False(store.Contains<TriggerData>(3));

        store.ClearDatum();
        Assert.Null(store.GetData<SkinData>(7));
    }

    /// <summary>
    /// The first cell is the type and the second its outer radius, or the length for InnerCube. A
    /// third is the angle of a sector or the inner radius of a circle. No cells give an outer
    /// circle of size 0, and the unknown type 9 is kept with zeros.
    /// </summary>
    [Theory]
    [InlineData(new float[0], RangenType.OuterCircle, 0, 0, 0, 0, 0)]
    [InlineData(new[] { 0, 5.5f }, RangenType.OuterCircle, 5.5f, 0, 0, 0, 0)]
    [InlineData(new[] { 1, 3f }, RangenType.OuterCircle_InnerCube, 3, 0, 0, 0, 0)]
    [InlineData(new[] { 2, 5.5f, 90 }, RangenType.OuterCircle_InnerSector, 5.5f, 0, 0, 0, 90)]
    [InlineData(new[] { 3, 5f, 2 }, RangenType.OuterCircle_InnerCircle, 5, 0, 0, 2, 0)]
    [InlineData(new[] { 4, 6f }, RangenType.InnerCube, 0, 6, 0, 0, 0)]
    [InlineData(new[] { 9, 6f }, (RangenType)9, 0, 0, 0, 0, 0)]
    public void Aiming_areas_are_read_by_type(
        float[] cells, RangenType type, float outer, float length, float width, float inner, float angle)
    {
        var skill = new PB_Datas.SkillData { ID = 5 };
        var shape = new floatArray2();
        shape.value.AddRange(cells);
        skill.Init(shape);
        var area = skill.RangenValue();
        Assert.Equal((type, outer, length, width, inner, angle),
            (area.type, area.outerRadius, area.length, area.width, area.innerRadius, area.angle));
    }
}
