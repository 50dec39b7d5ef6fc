/*
 * Lists the active packages under their categories, with a search over them and a tap to pick one.
 * Loading keeps the full lists of categories and packages; every search builds the visible groups
 * anew from these, so clearing the text brings everything back. Rows are drawn in batches, and
 * only in open categories, by a single loop that loading, searching and toggling all start.
 * Because change detection is OnPush, work that goes on after an await has to mark the component
 * itself, or the screen would stay as it was.
 */
import {
  booleanAttribute,
  ChangeDetectorRef,
  ChangeDetectionStrategy,
  Component,
  Input,
  OnInit,
  inject,
} from '@angular/core';

import { afterPaint } from '@core/after-paint';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { Loading } from '@core/loading';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SearchComponent } from '@kit/search/search.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TagComponent } from '@kit/tag/tag.component';
import { CatalogPickService } from './catalog-pick.service';
import {
  CatalogProduct,
  ProductCategory,
  ProductResource,
  plainName,
  sortByNumber,
  validityOf,
  validityText,
} from './catalog-product';
import { CatalogPackagesConfig, CatalogService } from './catalog.service';
import { PackagesService } from './packages.service';

/**
 * A package with what its row shows worked out beforehand, so that drawing a row needs no
 * filtering or lookup.
 */
interface PackageRow {
  product: CatalogProduct;
  icons: ProductResource[];
  validity?: string;
}

/**
 * The groups are replaced as a whole by each search, whereas drawn is changed in place while rows
 * are added.
 */
interface PackageGroup {
  category: ProductCategory;
  icons: ProductResource[];
  packages: PackageRow[];
  /** How many of them are drawn by now. */
  drawn: number;
}

/** About a screenful. */
const ROWS_AT_ONCE = 12;

/** Whether the name, category, description or contents of a package hold the (lower-case) text. */
export function matchesSearch(item: CatalogProduct, text: string): boolean {
  const contents = item.resources?.formattedValue ?? [];
  // Only the fields are lower-cased here, so a text with capitals would match nothing. Missing
  // fields simply do not match.
  return [
    item.name.formattedValue,
    item.category_product.formattedValue,
    item.description_product?.formattedValue,
    ...contents.flatMap(({ name, description }) => [name, description]),
  ].some((field) => field?.toLowerCase().includes(text));
}

/** The packages of the catalogue by category, to search and pick. */
@Component({
  selector: 'kv-packages',
  imports: [IconComponent, LoadFailedComponent, SearchComponent, SkeletonComponent, TagComponent],
  templateUrl: './packages.component.html',
  styleUrl: './packages.component.scss',
  // Hundreds of rows: they are looked at again only when something here changes.
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PackagesComponent implements OnInit {
  /**
   * Looked at once in ngOnInit: a configuration that is set later does not start a load by itself.
   */
  @Input() config?: CatalogPackagesConfig;
  /** Also names the promotion of each package. */
  @Input({ transform: booleanAttribute }) withPromotions = false;
  /** Only placeholders, and nothing is read. */
  @Input() skeleton = false;

  /** The categories that have a package to show; none until everything has been read. */
  protected packagesByCategory?: PackageGroup[];
  /**
   * The order of the pair matters, as load takes it apart by position. Without a configured
   * lifetime the number is NaN, which getCategories turns into 0.
   */
  protected readonly products = new Loading(() =>
    Promise.all([
      this.catalogService.getCategories(Number(this.config?.formatting.catalogCache)),
      this.packagesService.getPackages(),
    ]),
  );
  /** The names of the open categories. */
  protected accordionGroupValue: (string | undefined)[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly catalogPickService = inject(CatalogPickService);
  private readonly catalogService = inject(CatalogService);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly packagesService = inject(PackagesService);
  /**
   * Everything that was loaded, never narrowed by a search, so that each search starts from the
   * full list.
   */
  private categories: ProductCategory[] = [];
  private packages: CatalogProduct[] = [];
  /**
   * The latest text asked for; a search that resumes with another one knows that it is out of
   * date.
   */
  private searched = '';
  /**
   * True while the loop of drawRows runs, so that there is never a second one adding rows
   * alongside it.
   */
  private drawing = false;

  ngOnInit(): void {
    if (!this.skeleton && this.config) void this.load();
  }

  /**
   * Marks the view once after starting, to show that loading is under way, and again when the
   * result is in. If nothing comes back, the groups stay as they were and no list is reported.
   */
  protected async load(): Promise<void> {
    const loading = this.products.load();
    this.changeDetector.markForCheck();
    const products = await loading;
    this.changeDetector.markForCheck();
    if (!products) return;
    [this.categories, this.packages] = products;
    // Has to be set before drawRows, which adds rows only to categories that are open.
    this.accordionGroupValue = this.categories
      .filter(({ collapse_init }) => collapse_init?.value === true)
      .map(({ name }) => name.value);
    this.group(this.packages);
    void this.drawRows();
    this.changeDetector.markForCheck();
    if (this.config) this.catalogPickService.reportList('packages', this.packages, this.config);
  }

  /**
   * Waiting for a paint lets the typed letter appear before hundreds of packages are filtered.
   * With "da" and then "dat" typed before that paint, the first call finds "dat" in searched and
   * stops, so only the second one filters. Both are tracked all the same, because that happens
   * before the wait.
   */
  protected async search(input: string): Promise<void> {
    const text = input.toLowerCase();
    this.searched = text;
    void this.analyticsService.track('Products Searched', { journey: 'sales', search_query: text });
    await afterPaint();
    // Typing went on meanwhile.
    if (text !== this.searched) return;
    this.group(text ? this.packages.filter((item) => matchesSearch(item, text)) : this.packages);
    // A match in a closed category would go unseen, so all are opened. Clearing the text does not
    // close them again.
    if (text) this.accordionGroupValue = this.categories.map(({ name }) => name.value);
    void this.drawRows();
    this.changeDetector.markForCheck();
  }

  /**
   * Builds a new array instead of changing the old one. A category opened now may still have rows
   * to draw, hence the call; one closed and opened again keeps the rows it had.
   */
  protected toggle({ name }: ProductCategory): void {
    const open = this.accordionGroupValue;
    this.accordionGroupValue = open.includes(name.value)
      ? open.filter((value) => value !== name.value)
      : [...open, name.value];
    void this.drawRows();
  }

  /**
   * The false says that the amount was not typed by hand. The validity label goes along for the
   * confirmation, as an empty text if the document has none.
   */
  protected pick(item: CatalogProduct): Promise<void> {
    const { formatting, forms } = this.config ?? {};
    return this.catalogPickService.openConfirmation(
      item,
      formatting?.instrumentationCurrency,
      false,
      forms?.validity?.label ?? '',
    );
  }

  /**
   * Categories lead: groups follow their order, and a package whose category is not among them is
   * not shown. Names are compared trimmed and in lower case, so " Datos " finds "datos". Each
   * group starts again at the first batch, and groups without packages are dropped at the end.
   */
  private group(packages: CatalogProduct[]): void {
    this.packagesByCategory = this.categories
      .map((category) => ({
        category,
        icons: category.resources?.show
          ? sortByNumber(category.resources.formattedValue, ({ order }) => order).filter(({ status }) => status)
          : [],
        packages: packages
          .filter((item) => plainName(item.category_product.value) === plainName(category.name.value))
          .map((product) => ({
            product,
            icons: product.resources?.show ? (product.resources.value ?? []).filter(({ status }) => status) : [],
            // What a new line starts with always says how long it lasts.
            validity: this.withPromotions ? validityOf(product) : validityText(product),
          })),
        drawn: ROWS_AT_ONCE,
      }))
      .filter((group) => group.packages.length);
  }

  /** A few rows with each picture, so that no tap waits until hundreds of them are drawn. */
  private async drawRows(): Promise<void> {
    // Whoever comes second can leave at once, since the running loop looks up the current groups
    // and open categories afresh on every turn and so takes over the new work.
    if (this.drawing) return;
    this.drawing = true;
    const nextGroup = () =>
      this.packagesByCategory?.find(
        ({ category, packages, drawn }) =>
          drawn < packages.length && this.accordionGroupValue.includes(category.name.value),
      );
    // An open group of 30 packages starts at 12 and goes to 24 and then 36, which ends it after
    // two paints; drawn may thus exceed the number of rows. If a search replaces the groups during
    // a wait, the addition goes to a discarded group and the next turn finds the new ones.
    for (let group = nextGroup(); group; group = nextGroup()) {
      await afterPaint();
      group.drawn += ROWS_AT_ONCE;
      this.changeDetector.markForCheck();
    }
    // No await lies between the last look for a group and this line, so no request to draw can
    // slip in between and get lost.
    this.drawing = false;
  }
}
